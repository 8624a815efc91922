import { equal } from './equality.ts'
import { type Kind, kindOf, type MissingKind, type Of, type ValueOf } from './kind.ts'
import { type JsonObject, readObject } from './kinds.ts'
import { Refusal } from './refusal.ts'

/** A field whose JSON key isn't its name. */
interface Keyed<K> {
  readonly key: string
  readonly kind: K
}

export const key = <K extends Of<unknown>>(name: string, kind: K): Keyed<K> => ({ key: name, kind })

// biome-ignore-start lint/suspicious/noExplicitAny: a record holds fields of every kind
export type Fields = Readonly<Record<string, Of<any> | Keyed<Of<any>>>>
type KindIn<F> = F extends Keyed<infer K> ? K : F
type MayMiss<F> = KindIn<F> extends MissingKind<any> ? true : false
// biome-ignore-end lint/suspicious/noExplicitAny: a record holds fields of every kind

export type Values<F extends Fields> = { readonly [Name in keyof F]: ValueOf<KindIn<F[Name]>> }

/** What a model is built from in code: what may be missing may be left out, or be null. */
export type Given<F extends Fields> = {
  readonly [Name in keyof F as MayMiss<F[Name]> extends true ? never : Name]: ValueOf<KindIn<F[Name]>>
} & {
  readonly [Name in keyof F as MayMiss<F[Name]> extends true ? Name : never]?: ValueOf<KindIn<F[Name]>> | null
}

export interface Model<F extends Fields> {
  /** A copy with some fields replaced. Null clears a field, undefined leaves it. */
  with(changes: Partial<Given<F>>): this
  equals(other: unknown): boolean
  toJson(): JsonObject
  toString(): string
}

export interface RecordClass<F extends Fields, More = unknown> {
  new (...values: object extends Given<F> ? [values?: Given<F>] : [values: Given<F>]): Values<F> & Model<F> & More
  fromJson<T>(this: new (values: Given<F>) => T, json: unknown): T
  /** The declaration, for records that share fields: `record('SpecialOffer', { ...RewardOffer.fields, token: text })`. */
  readonly fields: F
}

interface Departures {
  /** Brings other forms of the JSON into the one that the fields describe. It must leave its input as it is. */
  adapt?: (json: JsonObject) => JsonObject
  /** Leaves out what is missing, where JSON otherwise says null. */
  omitNulls?: boolean
}

/** The base class of a model: `class Advisor extends record('Advisor', { id: int, name: optional(text) }) {}`. */
export function record<const F extends Fields>(label: string, fields: F, departures: Departures = {}): RecordClass<F> {
  const { adapt, omitNulls } = departures
  const entries = Object.entries<Fields[string]>(fields).map(([name, field]) => {
    const { key, kind } = 'key' in field ? field : { key: name, kind: field }
    return { name, key, kind: kindOf(kind) as Kind<unknown>, missing: 'missing' in kind ? kind.missing : undefined }
  })

  class Base {
    [field: string]: unknown

    constructor(values: JsonObject = {}, areJson = false) {
      if (areJson) this.#read(adapt ? adapt(values) : values)
      else for (const { name, missing } of entries) this[name] = values[name] ?? missing
      Object.freeze(this)
    }

    /** Fills the new object itself, since reading a long list must not make each model twice. */
    #read(json: JsonObject) {
      let i = 0
      try {
        for (; i < entries.length; i++) {
          const { name, key, kind } = entries[i]!
          this[name] = kind.read(json[key])
        }
      } catch (error) {
        throw Refusal.at(`.${entries[i]!.key}`, error, label)
      }
    }

    static readonly fields = fields

    static fromJson(json: unknown) {
      return new this(readObject(label, json), true)
    }

    with(changes: JsonObject) {
      const given = Object.entries(changes).filter(([, value]) => value !== undefined)
      return new (this.constructor as typeof Base)({ ...this, ...Object.fromEntries(given) })
    }

    equals(other: unknown) {
      if (this === other) return true
      if (!(other instanceof Base) || other.constructor !== this.constructor) return false
      return entries.every(({ name }) => equal(this[name], other[name]))
    }

    toJson() {
      const json: JsonObject = {}
      for (const { name, key, kind } of entries) {
        const value = kind.write(this[name])
        if (value !== null || !omitNulls) json[key] = value
      }
      return json
    }

    toString() {
      return `${label}(${entries.map(({ name, kind }) => `${name}: ${kind.print(this[name])}`).join(', ')})`
    }
  }

  return Base as unknown as RecordClass<F>
}

/** A model whose class is declared further down, or right here. */
export function model<T>(type: () => Of<T>): Kind<T> {
  let known: Kind<T> | undefined
  const kind = () => {
    known ??= kindOf(type())
    return known
  }
  return {
    read: (json) => kind().read(json),
    write: (value) => kind().write(value),
    print: (value) => kind().print(value),
  }
}
