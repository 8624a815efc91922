/** A field's text with its caret, right after the customer changed it. */
interface Edit {
  readonly text: string
  readonly caret: number
  /** Set when the change took something away: what stood before the caret, or behind it. */
  readonly deletes?: 'before' | 'behind'
}

/** Turns an edit into what the field shows, or refuses it with null: then the field stays as it was. */
export type TextFormat = (edit: Edit, textBefore: string) => Edit | null

/** Drops what doesn't match, and whatever goes beyond the longest length. */
export function keeping(character: RegExp, longest = Number.POSITIVE_INFINITY): TextFormat {
  const keep = (text: string) => [...text].filter((each) => character.test(each)).join('')
  return ({ text, caret }) => {
    const kept = keep(text).slice(0, longest)
    return { text: kept, caret: Math.min(keep(text.slice(0, caret)).length, kept.length) }
  }
}

export const digitsOnly = (longest?: number) => keeping(/\d/, longest)

/** The same for a part of a date: whoever types into a full one means another. */
export function digitsAnew(length: number): TextFormat {
  const format = digitsOnly(length)
  return (edit, textBefore) => {
    const { text, caret } = edit
    const added = text.length - textBefore.length
    if (textBefore.length < length || added <= 0) return format(edit, textBefore)
    return format({ text: text.slice(caret - added, caret), caret: added }, '')
  }
}

/** Four digits at most. What holds anything else is no PIN, nor is a part of it: wrong ones lock the account. */
export const pinOrNothing: TextFormat = ({ text, caret }) =>
  /^\s*\d{0,4}\s*$/.test(text) ? digitsOnly()({ text, caret }, '') : null

export const withoutSpaces: TextFormat = (edit) => (edit.text.includes(' ') ? null : edit)

/**
 * Writes the digits of an edit anew, with whatever separators `write` puts between them. The caret stays behind the
 * digit that it stood behind.
 */
export function rewriteDigits(
  { text, caret, deletes }: Edit,
  textBefore: string,
  write: (digits: string) => string,
): Edit {
  let digits = digitsOf(text)
  let before = digitsOf(text.slice(0, caret)).length
  let written = write(digits)
  // Only a separator was deleted, and is back: what the customer means is the digit beyond it.
  if (deletes && written === textBefore) {
    if (deletes === 'before') before = Math.max(before - 1, 0)
    digits = digits.slice(0, before) + digits.slice(before + 1)
    written = write(digits)
  }
  return { text: written, caret: before < digitsOf(written).length ? placeAfter(written, before) : written.length }
}

export const digitsOf = (text: string) => text.replace(/\D/g, '')

/** Where a text goes on after that many digits. */
export function placeAfter(text: string, digits: number) {
  let place = 0
  for (let left = digits; left > 0 && place < text.length; place++) if (/\d/.test(text[place]!)) left--
  return place
}

/**
 * Digits in a pattern such as "#### ####". A separator appears with the digit after it, or, if eager, already after the
 * digit before it.
 */
export const masked =
  (mask: string, { eager = false } = {}): TextFormat =>
  (edit, textBefore) =>
    rewriteDigits(edit, textBefore, (digits) => fillMask(mask, digits, eager && !edit.deletes))

export function fillMask(mask: string, digits: string, eager = false) {
  let text = ''
  let used = 0
  for (const each of mask) {
    if (used === digits.length && (each === '#' || !eager || !used)) break
    text += each === '#' ? digits[used++] : each
  }
  return text
}
