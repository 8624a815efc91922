import { expect, test } from 'vitest'
import { DateTime } from '#core/values/index.ts'
import { birthDateOf, zodiacOf } from './birth-date.ts'
import { californiaToday, fromCalifornia } from './california.ts'

test.each([
  ['1990-03-05T00:00:00Z', '1990-03-05', 'pisces'],
  ['1990-03-21T00:00:00.000', '1990-03-21', 'aries'],
  ['2000-12-22', '2000-12-22', 'capricorn'],
  ['2000-01-19', '2000-01-19', 'capricorn'],
  ['0001-01-01T00:00:00', undefined, undefined],
  ['1900-01-01T00:00:00', undefined, undefined],
  [null, undefined, undefined],
])('who says "%s" was born on %s, under %s', (birthDate, day, sign) => {
  const born = birthDateOf({ birthDate })
  expect(born?.toJson().slice(0, 10)).toBe(day)
  expect(born ? zodiacOf(born) : undefined).toBe(sign)
})

test.each([
  ['2026-12-01T20:00:00', '2026-12-02T04:00:00.000Z', 'in winter'],
  ['2026-07-01T20:00:00', '2026-07-02T03:00:00.000Z', 'in summer'],
  ['2026-07-01T20:00:00Z', '2026-07-01T20:00:00.000Z', 'with a zone of its own'],
])('%s, told in California, is %s %s', (told, moment) => {
  expect(fromCalifornia(DateTime.fromJson(told)).toISOString()).toBe(moment)
})

test('the day there ends later than most', () => {
  expect(californiaToday(Date.parse('2026-03-05T07:59:00Z')).toJson()).toMatch('2026-03-04T00:00:00')
  expect(californiaToday(Date.parse('2026-03-05T08:00:00Z')).toJson()).toMatch('2026-03-05T00:00:00')
})
