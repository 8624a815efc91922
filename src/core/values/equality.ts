/**
 * Whether two values are equal in all they hold: numbers, texts, models, dates, lists, maps, sets, plain objects. What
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
  return type === Object.prototype && equalMaps(new Map(Object.entries(a)), new Map(Object.entries(b)))
}

const equalLists = (a: readonly unknown[], b: readonly unknown[]) =>
  a.length === b.length && a.every((item, i) => equal(item, b[i]))

const equalMaps = (a: ReadonlyMap<unknown, unknown>, b: ReadonlyMap<unknown, unknown>) =>
  a.size === b.size && [...a].every(([key, item]) => b.has(key) && equal(item, b.get(key)))

const equalSets = (a: ReadonlySet<unknown>, b: ReadonlySet<unknown>) =>
  a.size === b.size && [...a].every((item) => b.has(item) || [...b].some((other) => equal(item, other)))
