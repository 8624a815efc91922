import { enumeration, int, key, list, optional, record, text, type ValueOf } from '#core/values/index.ts'

/** The feed of horoscopes knows the signs by their `feedNumber`. */
export const ZodiacSymbol = enumeration('ZodiacSymbol', {
  aries: { label: 'Aries', dates: 'Mar 21 - Apr 19', feedNumber: 0 },
  taurus: { label: 'Taurus', dates: 'Apr 20 - May 20', feedNumber: 1 },
  gemini: { label: 'Gemini', dates: 'May 21 - June 20', feedNumber: 2 },
  cancer: { label: 'Cancer', dates: 'June 21 - July 22', feedNumber: 3 },
  leo: { label: 'Leo', dates: 'July 23 - Aug 22', feedNumber: 4 },
  virgo: { label: 'Virgo', dates: 'Aug 23 - Sept 22', feedNumber: 5 },
  libra: { label: 'Libra', dates: 'Sept 23 - Oct 22', feedNumber: 6 },
  scorpio: { label: 'Scorpio', dates: 'Oct 23 - Nov 21', feedNumber: 7 },
  sagittarius: { label: 'Sagittarius', dates: 'Nov 22 - Dec 21', feedNumber: 8 },
  capricorn: { label: 'Capricorn', dates: 'Dec 22 - Jan 19', feedNumber: 9 },
  aquarius: { label: 'Aquarius', dates: 'Jan 20 - Feb 18', feedNumber: 10 },
  pisces: { label: 'Pisces', dates: 'Feb 19 - Mar 20', feedNumber: 11 },
})
export type ZodiacSymbol = ValueOf<typeof ZodiacSymbol>

export const HoroscopeCategory = enumeration('HoroscopeCategory', {
  love: { label: 'Love' },
  career: { label: 'Career' },
  health: { label: 'Health' },
  friendship: { label: 'Friendship' },
})
export type HoroscopeCategory = ValueOf<typeof HoroscopeCategory>

// The feed writes categories and signs in its own way, descriptions with character references and "<br>".

class HoroscopeCategoryRating extends record('HoroscopeCategoryRating', {
  rating: optional(int),
  category: text,
  description: text,
}) {}

export class HoroscopeSignMatch extends record('HoroscopeSignMatch', { category: text, sign: text }) {}

/** What the stars say to a sign for a day, a week or a month. */
export class Horoscope extends record('Horoscope', {
  title: text,
  description: text,
  moreHoroscopes: key('more_horoscopes', optional(list(HoroscopeCategoryRating))),
  signMatches: key('sign_matches', optional(list(HoroscopeSignMatch))),
}) {}

export class HoroscopeResponse extends record('HoroscopeResponse', { item: list(Horoscope) }) {}
