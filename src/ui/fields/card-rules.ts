import { digitsOf, fillMask, rewriteDigits, type TextFormat } from './text-format.ts'

/** American Express groups its numbers differently; the first two digits tell. */
const maskOf = (digits: string) => (/^3[47]/.test(digits) ? '#### ###### #####' : '#### #### #### ####')

const writeCardNumber = (digits: string) => fillMask(maskOf(digits), digits)

export const cardNumberFormat: TextFormat = (edit, textBefore) => rewriteDigits(edit, textBefore, writeCardNumber)

export function countCardDigits(text: string) {
  const digits = digitsOf(text)
  return `${digits.length}/${digitsOf(maskOf(digits).replaceAll('#', '0')).length}`
}

export function validateCardNumber(text: string) {
  const digits = digitsOf(text)
  if (!digits) return 'Card Number is required'
  return digits.length < 8 || !passesLuhn(digits) ? 'Invalid Card Number' : null
}

function passesLuhn(digits: string) {
  const sum = [...digits].reverse().reduce((total, digit, place) => {
    const value = Number(digit) * (place % 2 ? 2 : 1)
    return total + (value > 9 ? value - 9 : value)
  }, 0)
  return sum % 10 === 0
}

/** Writes "4" as "04/" and "1227" as "12/27" while the customer types on. Deleting never adds anything. */
export const expirationFormat: TextFormat = ({ text, caret, deletes }, textBefore) => {
  if (!deletes) {
    const before = writeExpiration(text.slice(0, caret))
    const written = writeExpiration(text, caret)
    return { text: written, caret: Math.min(before.length, written.length) }
  }
  // The slash between month and year stays: what the customer means is the digit beyond it.
  const hasLostSlash = textBefore.length === 5 && text === textBefore.replace('/', '')
  if (!hasLostSlash) return { text, caret }
  return deletes === 'before'
    ? { text: `${text[0]}/${text.slice(2)}`, caret: 1 }
    : { text: `${text.slice(0, 2)}/${text[3]}`, caret: 3 }
}

function writeExpiration(text: string, caret = text.length) {
  const slash = text.indexOf('/')
  const month = digitsOf(slash < 0 ? text.slice(0, 2) : text.slice(0, slash)).slice(0, 2)
  const year = digitsOf(text.slice(slash < 0 ? 2 : slash))
  // A lone 1 can still become 10, 11 or 12, until the customer goes on to the year.
  const isOpen = !Number(month) || (month === '1' && caret <= slash) || (month === '1' && slash < 0)
  const start = isOpen ? month.slice(0, 1) + (slash < 0 ? '' : '/') : `${toMonth(month)}/`
  return start + (year.length === 4 ? year.slice(2) : year.slice(0, 2))
}

const toMonth = (month: string) => String(Math.min(Number(month), 12)).padStart(2, '0')

/** Cards count as expired from the first day of their last month. */
export function validateExpiration(text: string, today = new Date()) {
  const [, month, year] = text.match(/^(0[1-9]|1[0-2])\/(\d\d)$/) ?? []
  const months = (2000 + Number(year)) * 12 + Number(month)
  return months > today.getFullYear() * 12 + today.getMonth() + 1 ? null : 'Enter a valid date'
}
