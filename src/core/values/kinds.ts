import { type Kind, kindOf, type MissingKind, type Of } from './kind.ts'
import { Refusal, refuse } from './refusal.ts'

export type JsonObject = Record<string, unknown>

const plain = <T>(name: string, fits: (json: unknown) => json is T, print: (value: T) => string = String): Kind<T> => ({
  read: (json) => (fits(json) ? json : refuse(name, json)),
  write: (value) => value,
  print,
})

export const text = plain('text', (json) => typeof json === 'string')
export const flag = plain('a flag', (json) => typeof json === 'boolean')
export const int = plain('a whole number', (json): json is number => Number.isInteger(json))
export const real = plain('a number', (json) => typeof json === 'number', printReal)

function printReal(value: number) {
  const digits = String(value)
  return /^-?\d+$/.test(digits) ? `${digits}.0` : digits
}

/** A whole number of any size, which travels as text: a JSON number loses digits beyond 2^53. */
export const big: Kind<bigint> = {
  read: (json) =>
    Number.isSafeInteger(json) || (typeof json === 'string' && /^-?\d+$/.test(json))
      ? BigInt(json as string | number)
      : refuse('a whole number with all its digits', json),
  write: String,
  print: String,
}

/** Any JSON, taken as it is. */
export const json: Kind<unknown> = { read: (json) => json ?? null, write: (value) => value, print: printAny }

function printAny(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(printAny).join(', ')}]`
  if (typeof value !== 'object' || value === null) return String(value)
  return `{${Object.entries(value)
    .map(([key, item]) => `${key}: ${printAny(item)}`)
    .join(', ')}}`
}

/** A value in whose place the given one stands when it is missing or null. */
export function withDefault<T>(type: Of<T>, missing: NoInfer<T>): MissingKind<T> {
  const kind = kindOf(type)
  return {
    missing,
    read: (json) => (json == null ? missing : kind.read(json)),
    write: (value) => kind.write(value),
    print: (value) => kind.print(value),
  }
}

/** A value that may be missing: null then, and written as null. */
export function optional<T>(type: Of<T>): MissingKind<T | null> {
  const kind = kindOf(type)
  return {
    missing: null,
    read: (json) => (json == null ? null : kind.read(json)),
    write: (value) => (value === null ? null : kind.write(value)),
    print: (value) => (value === null ? 'null' : kind.print(value)),
  }
}

export function list<T>(type: Of<T>): Kind<readonly T[]> {
  const kind = kindOf(type)
  return {
    read(json) {
      if (!Array.isArray(json)) refuse('a list', json)
      let i = 0
      try {
        const items: T[] = []
        for (; i < json.length; i++) items.push(kind.read(json[i]))
        return items
      } catch (error) {
        throw Refusal.at(`[${i}]`, error)
      }
    },
    write: (items) => items.map((item) => kind.write(item)),
    print: (items) => `[${items.map((item) => kind.print(item)).join(', ')}]`,
  }
}

/** A list in which nothing stands twice. */
export function set<T>(type: Of<T>): Kind<ReadonlySet<T>> {
  const items = list(type)
  return {
    read: (json) => new Set(items.read(json)),
    write: (value) => items.write([...value]),
    print: (value) => `{${items.print([...value]).slice(1, -1)}}`,
  }
}

/** An object whose keys are data. */
export function map<T>(type: Of<T>): Kind<ReadonlyMap<string, T>> {
  const kind = kindOf(type)
  return {
    read(json) {
      const values = new Map<string, T>()
      for (const [key, item] of Object.entries(readObject('an object', json))) {
        try {
          values.set(key, kind.read(item))
        } catch (error) {
          throw Refusal.at(`.${key}`, error)
        }
      }
      return values
    },
    write: (value) => Object.fromEntries([...value].map(([key, item]) => [key, kind.write(item)])),
    print: (value) => `{${[...value].map(([key, item]) => `${key}: ${kind.print(item)}`).join(', ')}}`,
  }
}

export function readObject(expected: string, json: unknown) {
  if (typeof json !== 'object' || json === null || Array.isArray(json)) refuse(expected, json)
  return json as JsonObject
}

/** A number or a flag that travels as text: 25 as "25.0" for `asText(real)`. */
export function asText<T>(type: Kind<T>): Kind<T> {
  return {
    ...type,
    read(json) {
      let value: unknown
      try {
        value = JSON.parse(text.read(json))
      } catch {
        value = json
      }
      return type.read(value)
    },
    write: type.print,
  }
}

/** A secret: text forms, which end up in logs, show only that it is there. */
export function masked<T>(type: Of<T>): Kind<T> {
  const kind = kindOf(type)
  return { read: (json) => kind.read(json), write: (value) => kind.write(value), print: () => '*****' }
}

/** A body that holds one value under one key. Callers see only the value. */
export function wrapped<T>(key: string, type: Of<T>): Kind<T> {
  const kind = kindOf(type)
  return {
    read(json) {
      try {
        return kind.read(readObject(`an object with "${key}"`, json)[key])
      } catch (error) {
        throw Refusal.at(`.${key}`, error)
      }
    },
    write: (value) => ({ [key]: kind.write(value) }),
    print: (value) => kind.print(value),
  }
}
