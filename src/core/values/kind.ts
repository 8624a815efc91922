/** How one kind of value is read from JSON, written and printed. */
export interface Kind<T> {
  read(json: unknown): T
  write(value: T): unknown
  print(value: T): string
}

/** A kind whose value may be missing: in JSON, and where the model is built in code. */
export interface MissingKind<T> extends Kind<T> {
  readonly missing: T
}

/** A kind, or a class that is one by itself: a model, a `DateTime`. */
// biome-ignore lint/suspicious/noExplicitAny: built from anything
export type Of<T> = Kind<T> | (new (...values: any) => T)

/** What a kind or a model class reads. */
// biome-ignore lint/suspicious/noExplicitAny: built from anything
export type ValueOf<K> = K extends Kind<infer T> ? T : K extends new (...values: any) => infer T ? T : never

/** The kind behind a kind or a model class. Model classes carry the three methods too, hidden from completion lists. */
export const kindOf = <T>(type: Of<T>) => type as Kind<T>
