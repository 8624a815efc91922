/**
 * Whether two values hold the same: texts, numbers, models, dates, and lists, maps, sets and plain objects of them. What
 * brings its own `equals` decides by that; any other object, such as a one-shot, equals only itself.
 */
export function equal(a: unknown, b: unknown): boolean {
  if (a === b || Object.is(a, b)) return true
  if (typeof a !== 'object' || typeof b !== 'object' || a === null || b === null) return false
  if ('equals' in a && typeof a.equals === 'function') return a.equals(b) === true
  const type = Object.getPrototypeOf(a)
  if (type !== Object.getPrototypeOf(b)) return false
  if (Array.isArray(a)) return equalLists(a, b as unknown as unknown[])
  if (a instanceof Map) return equalMaps(a, b as unknown as typeof a)
  if (a instanceof Set) return equalSets(a, b as unknown as typeof a)
  return type === Object.prototype && equalObjects(a as PlainObject, b as PlainObject)
}

type PlainObject = Readonly<Record<string, unknown>>

function equalObjects(a: PlainObject, b: PlainObject) {
  const names = Object.keys(a)
  return (
    names.length === Object.keys(b).length && names.every((name) => Object.hasOwn(b, name) && equal(a[name], b[name]))
  )
}

const equalLists = (a: readonly unknown[], b: readonly unknown[]) =>
  a.length === b.length && a.every((item, i) => equal(item, b[i]))

const equalMaps = (a: ReadonlyMap<unknown, unknown>, b: ReadonlyMap<unknown, unknown>) =>
  a.size === b.size && [...a].every(([key, item]) => b.has(key) && equal(item, b.get(key)))

const equalSets = (a: ReadonlySet<unknown>, b: ReadonlySet<unknown>) =>
  a.size === b.size && [...a].every((item) => b.has(item) || [...b].some((other) => equal(item, other)))

/** The same number for equal values, for look-ups by content. It means nothing outside this run of the app. */
export function hash(value: unknown): number {
  if (typeof value !== 'object' || value === null) {
    return fold(Array.from(String(typeof value === 'number' ? value + 0 : value), (letter) => letter.codePointAt(0)!))
  }
  if (value instanceof Set) return sum(Array.from(value, hash))
  if (value instanceof Map) return sum(Array.from(value, hash))
  if (Array.isArray(value)) return fold(value.map(hash))
  const entries = Object.entries(value)
  return Object.getPrototypeOf(value) === Object.prototype ? sum(entries.map(hash)) : fold(entries.map(hash))
}

const fold = (hashes: readonly number[]) => hashes.reduce((all, one) => (Math.imul(all, 31) + one) | 0, 7)
const sum = (hashes: readonly number[]) => hashes.reduce((all, one) => (all + one) | 0, 0)
