import { isSameDay } from 'date-fns'
import { Horoscope, ZodiacSymbol } from '#data/models/horoscopes.ts'

/** What a sign's page is opened with: plain data, which survives a reload. */
export interface HoroscopesDetailArgs {
  readonly zodiacSignKey?: string
  /** Today's horoscope, where the page before has it already, and the moment that it was for. */
  readonly horoscopeContentKey?: object
  readonly now?: number
}

export function readHoroscopesDetailArgs({ zodiacSignKey, horoscopeContentKey, now = 0 }: HoroscopesDetailArgs = {}) {
  const sign = ZodiacSymbol.members.find((sign) => sign === zodiacSignKey) ?? 'capricorn'
  const isOfToday = horoscopeContentKey && isSameDay(now, Date.now())
  return { sign, content: isOfToday ? Horoscope.fromJson(horoscopeContentKey) : null }
}
