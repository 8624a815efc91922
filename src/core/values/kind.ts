/** How one kind of value is read from JSON, written and printed. */
export interface Kind<T> {
  read(json: unknown): T
  write(value: T): unknown
  print(value: T): string
}

/** A kind whose value may be missing: in JSON, and where a model is built in code. */
export interface MissingKind<T> extends Kind<T> {
  readonly missing: T
}

/** Whatever says how to read a T: a kind, or the class itself of a model or a `DateTime`. */
// biome-ignore lint/suspicious/noExplicitAny: a class built from anything
export type Of<T> = Kind<T> | (new (...values: any) => T)

/** What a kind or a model class reads. */
// biome-ignore lint/suspicious/noExplicitAny: a class built from anything
export type ValueOf<K> = K extends Kind<infer T> ? T : K extends new (...values: any) => infer T ? T : never

/** Classes that stand for a kind have `fromJson`, and their values `toJson` and `toString`. */
interface ValueClass<T> {
  fromJson(json: unknown): T
}

/** The kind that is meant by a kind or a class. */
export function kindOf<T>(type: Of<T>): Kind<T> {
  if ('read' in type) return type
  const valueClass = type as unknown as ValueClass<T>
  return {
    read: (json) => valueClass.fromJson(json),
    write: (value) => (value as { toJson(): unknown }).toJson(),
    print: String,
  }
}
