import { DateTime } from '#core/values/index.ts'
import type { UserAccount } from './models/account.ts'
import type { ZodiacSymbol } from './models/horoscopes.ts'

/** The day as it is written, whatever the time zones. The marketplace fills in a very old one for customers who gave none. */
export function birthDateOf(user: Pick<UserAccount, 'birthDate'> | null): DateTime | null {
  const day = /^\d{4}-\d\d-\d\d/.exec(user?.birthDate ?? '')?.[0]
  if (!day || Number(day.slice(0, 4)) <= 1900) return null
  try {
    return DateTime.fromJson(day)
  } catch {
    return null
  }
}

/** The last day of each sign's first month, from January on: those born later in it have the next one. */
const signs: readonly (readonly [lastDay: number, until: ZodiacSymbol, after: ZodiacSymbol])[] = [
  [19, 'capricorn', 'aquarius'],
  [18, 'aquarius', 'pisces'],
  [20, 'pisces', 'aries'],
  [19, 'aries', 'taurus'],
  [20, 'taurus', 'gemini'],
  [20, 'gemini', 'cancer'],
  [22, 'cancer', 'leo'],
  [22, 'leo', 'virgo'],
  [22, 'virgo', 'libra'],
  [22, 'libra', 'scorpio'],
  [21, 'scorpio', 'sagittarius'],
  [21, 'sagittarius', 'capricorn'],
]

export function zodiacOf({ fields }: DateTime): ZodiacSymbol {
  const date = new Date(fields)
  const [lastDay, until, after] = signs[date.getUTCMonth()]!
  return date.getUTCDate() <= lastDay ? until : after
}
