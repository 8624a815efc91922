import { equal } from './equality.ts'
import { type Kind, kindOf, type MissingKind, type Of, type ValueOf } from './kind.ts'
import { readObject } from './kinds.ts'
import { Refusal } from './refusal.ts'

/** A field whose JSON key isn't its name. */
export interface Keyed<K> {
  readonly key: string
  readonly kind: K
}

export const key = <K extends Of<unknown>>(name: string, kind: K): Keyed<K> => ({ key: name, kind })

// biome-ignore lint/suspicious/noExplicitAny: a record holds fields of every kind
type Fields = Readonly<Record<string, Of<any> | Keyed<Of<any>>>>
type KindIn<F> = F extends Keyed<infer K> ? K : F
// biome-ignore lint/suspicious/noExplicitAny: as above
type MayMiss = MissingKind<any>

type Values<F extends Fields> = { readonly [Name in keyof F]: ValueOf<KindIn<F[Name]>> }

/** What a model is built from in code: fields that may be missing may be left out. */
type Given<F extends Fields> = {
  readonly [Name in keyof F as KindIn<F[Name]> extends MayMiss ? never : Name]: ValueOf<KindIn<F[Name]>>
} & {
  readonly [Name in keyof F as KindIn<F[Name]> extends MayMiss ? Name : never]?: ValueOf<KindIn<F[Name]>> | null
}

interface RecordMethods<F extends Fields> {
  /** A copy with some fields replaced: null clears a field, undefined leaves it. */
  with(changes: Partial<Given<F>>): this
  toJson(): Record<string, unknown>
  equals(other: unknown): boolean
  toString(): string
}

interface RecordClass<F extends Fields> {
  new (values: Given<F>): Values<F> & RecordMethods<F>
  fromJson<T>(this: new (values: Given<F>) => T, json: unknown): T
  /** The declaration, for records that share fields: `{ ...RewardOffer.fields, token: text }`. */
  readonly fields: F
}

interface Options {
  /** Leaves keys without a value out of the JSON, instead of writing null. */
  omitNulls?: boolean
}

/** The base class of a model: `class Advisor extends record('Advisor', { id: int, name: optional(text) }) {}`. */
export function record<const F extends Fields>(label: string, fields: F, options: Options = {}): RecordClass<F> {
  const entries = Object.entries(fields).map(([name, field]) => {
    const { key, kind } = 'key' in field ? field : { key: name, kind: field }
    return { name, key, kind: kindOf(kind), missing: (kind as MayMiss).missing }
  })

  class Model {
    [field: string]: any

    constructor(values: Record<string, unknown>) {
      for (const { name, missing } of entries) this[name] = values[name] ?? missing
      Object.freeze(this)
    }

    static readonly fields = fields

    static fromJson(json: unknown) {
      const object = readObject(label, json)
      const values: Record<string, unknown> = {}
      let i = 0
      try {
        for (; i < entries.length; i++) {
          const { name, key, kind } = entries[i]!
          values[name] = kind.read(object[key])
        }
      } catch (error) {
        throw Refusal.at(`.${entries[i]!.key}`, error, label)
      }
      return new this(values)
    }

    static read(json: unknown) {
      return this.fromJson(json)
    }

    static write(model: Model) {
      return model.toJson()
    }

    static print(model: Model) {
      return String(model)
    }

    with(changes: Record<string, unknown>) {
      const values = { ...this } as Record<string, unknown>
      for (const name in changes) if (changes[name] !== undefined) values[name] = changes[name]
      return new (this.constructor as typeof Model)(values)
    }

    toJson() {
      const json: Record<string, unknown> = {}
      for (const { name, key, kind } of entries) {
        const value = kind.write(this[name])
        if (value !== null || !options.omitNulls) json[key] = value
      }
      return json
    }

    toString() {
      return `${label}(${entries.map(({ name, kind }) => `${name}: ${kind.print(this[name])}`).join(', ')})`
    }

    equals(other: any): boolean {
      if (this === other) return true
      return other?.constructor === this.constructor && entries.every(({ name }) => equal(this[name], other[name]))
    }
  }

  return Model as unknown as RecordClass<F>
}

/** A model whose class is declared further down, or is the one being declared. */
export const model = <T>(type: () => Of<T>): Kind<T> => ({
  read: (json) => kindOf(type()).read(json),
  write: (value) => kindOf(type()).write(value),
  print: (value) => kindOf(type()).print(value),
})
