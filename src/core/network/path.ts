/**
 * The way to put a value into a path: path`users/${userId}/phones`. Values may come from links, so each one stays the one
 * step that it was meant to be, whatever it holds.
 */
export const path = (texts: TemplateStringsArray, ...values: readonly (string | number)[]): string =>
  String.raw({ raw: texts }, ...values.map(step))

const step = (value: string | number) =>
  encodeURIComponent(value)
    .replaceAll('%2C', ',')
    // Dots alone mean "here" and "one step up" to every address, encoded or not. Encoded twice they are just unknown.
    .replace(/^\.{1,2}$/, (dots) => dots.replaceAll('.', '%252E'))
