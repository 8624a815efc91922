import { describe, expect, test } from 'vitest'
import { dialCodes } from '#data/dial-codes.ts'
import { amountFormat } from './amount-format.ts'
import { cardNumberFormat, expirationFormat } from './card-rules.ts'
import { phoneFormat } from './phone-numbers.ts'
import { digitsAnew, digitsOnly, keeping, masked, pinOrNothing, type TextFormat, withoutSpaces } from './text-format.ts'

/** Does to a field what a person does. "|" is the caret, "←" the backspace key, "→" the delete key, "[…]" a paste. */
function doing(format: TextFormat, start: string, ...keys: string[]) {
  return keys.reduce((shown, key) => {
    const [before = '', behind = ''] = shown.split('|')
    const typed = /^\[(.*)\]$/.exec(key)?.[1] ?? key
    const [first, last, deletes] =
      key === '←'
        ? [before.slice(0, -1), behind, 'before' as const]
        : key === '→'
          ? [before, behind.slice(1), 'behind' as const]
          : [before + typed, behind]
    const edit = format({ text: first + last, caret: first.length, deletes }, before + behind)
    return edit ? `${edit.text.slice(0, edit.caret)}|${edit.text.slice(edit.caret)}` : shown
  }, start)
}

const phone = (country: string) => phoneFormat(dialCodes.find(({ code }) => code === country)!)

type Cases = [start: string, keys: string[], end: string][]

describe.each<[string, TextFormat, Cases]>([
  [
    'a card number',
    cardNumberFormat,
    [
      ['|', [...'41111'], '4111 1|'],
      ['|', ['[4111-1111.1111 1111 99]'], '4111 1111 1111 1111|'],
      ['|', ['[378282246310005]'], '3782 822463 10005|'],
      // The separators follow the brand, and the caret its digit.
      ['3|112 3456', ['←', '[37]'], '37|11 23456'],
      ['41|11 1111', ['9'], '419|1 1111 1'],
      ['4111 |1111', ['←'], '411|1 111'],
      ['4111| 2222', ['→'], '4111| 222'],
      ['4111 1|', ['←', '←'], '411|'],
      ['41|11', ['x'], '41|11'],
    ],
  ],
  [
    'a PIN',
    pinOrNothing,
    [
      ['|', [...'4x3215'], '4321|'],
      ['|', ['[ 4321 ]'], '4321|'],
      // Another secret's digits would be a wrong PIN.
      ['1|', ['[Horse2024!7]'], '1|'],
      ['|', ['[43215]'], '|'],
    ],
  ],
  [
    'an expiration date',
    expirationFormat,
    [
      ['|', ['1'], '1|'],
      ['|', ['1', '3'], '12/|'],
      ['|', ['4'], '04/|'],
      ['|', ['0', '1'], '01/|'],
      ['|', [...'1/27'], '01/27|'],
      ['|', [...'1227'], '12/27|'],
      ['|', ['[4/2027]'], '04/27|'],
      ['04/|', ['←'], '04|'],
      ['04/|', ['←', '←', '7'], '07/|'],
      ['12/2|', ['←', '←', '←', '←'], '|'],
      ['12/|27', ['←', '1'], '11/|27'],
      ['12|/27', ['→'], '12/|7'],
      ['|/27', ['1', '2'], '12/|27'],
      ['12/27|', ['5'], '12/27|'],
    ],
  ],
  [
    'an amount below $1,000',
    amountFormat(1000),
    [
      ['|', [...'25.50'], '$25.50|'],
      ['|', [...'25.505'], '$25.50|'],
      ['|', [...'1500'], '$150|'],
      ['|', [...'12,5'], '$12.5|'],
      ['|', ['[1234.56]'], '|'],
      ['|', ['[ $250 ]'], '$250|'],
      ['|', ['0'], '|'],
      ['|', ['.'], '|'],
      ['$5|', ['←'], '|'],
      ['$2|5', ['0'], '$20|5'],
      ['$1|05', ['←'], '$|5'],
      ['$1|.50', ['←', '7'], '$7|.50'],
    ],
  ],
  ['an amount of up to six digits', amountFormat(1_000_000), [['|', ['[$2,500]'], '$2500|']]],
  [
    'an American phone number',
    phone('US'),
    [
      ['|', [...'2025550143'], '202-555-0143|'],
      ['|', [...'12025550143'], '1-202-555-0143|'],
      ['|', ['[+1 (202) 555-0143]'], '+1 (202) 555-0143|'],
      ['|', ['[1.202.555.0143 x5]'], '202-555-0143|'],
      ['202-|555', ['←'], '20|5-55'],
      ['202|-555-0143', ['9'], '202|-555-0143'],
    ],
  ],
  ['a British phone number', phone('GB'), [['|', [...'02079460018'], '020 7946 0018|']]],
  ['a number in American Samoa', phone('AS'), [['|', [...'7331234'], '733-1234|']]],
  [
    'a date',
    masked('##/##/####', { eager: true }),
    [
      ['|', [...'03071990'], '03/07/1990|'],
      ['03/|', ['←'], '03|'],
    ],
  ],
  [
    'a holder name',
    keeping(/\D/, 10),
    [
      ['Ann| Lee', ['1', ' ', 'B'], 'Ann B| Lee'],
      ['|', ['[Wolfeschlegelstein]'], 'Wolfeschle|'],
    ],
  ],
  ['an e-mail address', withoutSpaces, [['ma|ya@x.com', ['[a b]', ' ', 'z'], 'maz|ya@x.com']]],
  ['a day', digitsOnly(2), [['|', ['a', '1', '2', '3'], '12|']]],
  [
    'another day',
    digitsAnew(2),
    [
      ['|12', ['0', '3'], '03|'],
      ['12|', ['0'], '0|'],
    ],
  ],
])('%s', (_, format, cases) => {
  test.each(cases)('%s %j → %s', (start, keys, end) => expect(doing(format, start, ...keys)).toBe(end))
})
