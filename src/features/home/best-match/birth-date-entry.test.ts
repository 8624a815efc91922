import { expect, test } from 'vitest'
import { validateBirthDate } from './birth-date-entry.ts'

const month = 'Month number must be between 1 and 12'
const day = 'Day number is not valid for this month'

test.each([
  ['02/29/2024', {}],
  ['02/29/2023', { day }],
  ['02/29/', { day }],
  ['04/31/', { day }],
  ['13/01/', { month }],
  ['/05/', { month: 'Month cannot be empty before entering day number' }],
  ['//1899', { year: 'Invalid year' }],
  ['//2027', { year: 'Invalid year' }],
  ['//1990', {}],
  ['12/31/1985', {}],
])('%s', (text, messages) => {
  const [month = '', day = '', year = ''] = text.split('/')
  const found = validateBirthDate({ month, day, year }, 2026)
  expect(Object.fromEntries(Object.entries(found).filter(([, message]) => message))).toEqual(messages)
})
