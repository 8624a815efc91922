import type { TextFormat } from './text-format.ts'

/**
 * Dollars with at most two decimals, below a ceiling. What isn't such an amount is refused as a whole: no digit is
 * dropped and no point moved, because the amount shown is the one charged.
 */
export const amountFormat =
  (below: number, sign = '$'): TextFormat =>
  ({ text, caret, deletes }) => {
    const typed = toNumber(text)
    // Taking away the first digits may leave zeros that nobody typed in front, or a point that waits for new ones.
    const number = deletes ? typed.replace(/^0+(?=\d)|^\.$/, '') : typed
    const isAmount = (deletes ? /^\d*(\.\d{0,2})?$/ : /^([1-9]\d*(\.\d{0,2})?)?$/).test(number)
    if (!isAmount || Number(number) >= below) return null
    const behind = toNumber(text.slice(caret)).length
    return number
      ? { text: sign + number, caret: sign.length + Math.max(number.length - behind, 0) }
      : { text: '', caret: 0 }
  }

/** A comma groups thousands, as in a pasted "2,500", or is the only point that a phone's keyboard has. */
function toNumber(text: string) {
  const bare = text.replace(/[$\s]/g, '')
  return /^\d{1,3}(,\d{3})+(\.\d*)?$/.test(bare) ? bare.replaceAll(',', '') : bare.replace(',', '.')
}
