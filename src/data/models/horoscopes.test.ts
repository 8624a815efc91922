import { expect, test } from 'vitest'
import { HoroscopeResponse } from './horoscopes.ts'
import { testRoundTrips } from './test-round-trip.ts'

testRoundTrips({
  "a day's horoscope": [
    HoroscopeResponse,
    {
      item: [
        {
          title: 'Aries',
          description: 'Someone&#39;s patience pays off.<br>Let it.',
          more_horoscopes: [{ rating: 4, category: 'Love', description: 'Say it first.' }],
          sign_matches: [{ category: 'Love', sign: 'Leo' }],
        },
      ],
    },
  ],
})

test('a horoscope is its text, the rest may miss', () => {
  const item = { title: 'Aries', description: '', more_horoscopes: [{ category: 'Love', description: '' }] }
  expect(HoroscopeResponse.fromJson({ item: [item] }).item[0]!.signMatches).toBeNull()
  expect(() => HoroscopeResponse.fromJson({ item: [{ title: 'Aries' }] })).toThrow(
    'HoroscopeResponse.item[0].description: expected text, found nothing',
  )
})
