import { addDays, format, isSameMonth, startOfWeek } from 'date-fns'

/** For what time a horoscope is, in the order in which customers choose. */
export const horoscopeDetailPeriods = ['today', 'tomorrow', 'weekly', 'monthly'] as const
export type HoroscopeDetailPeriod = (typeof horoscopeDetailPeriods)[number]

/** The day that the feed is asked for: weeks and months go by the day that it is now. */
export const dayOf = (period: HoroscopeDetailPeriod, now: Date) => (period === 'tomorrow' ? addDays(now, 1) : now)

/** What stands above a horoscope, such as "Friday December 25, 2026". */
export function periodDateText(period: HoroscopeDetailPeriod, now: Date): string {
  if (period === 'monthly') return format(now, 'MMMM yyyy')
  return period === 'weekly' ? weekRangeText(now) : format(dayOf(period, now), 'EEEE MMMM dd, yyyy')
}

/** From Monday to Sunday. */
function weekRangeText(date: Date) {
  const start = startOfWeek(date, { weekStartsOn: 1 })
  const end = addDays(start, 6)
  return `${format(start, 'MMMM d')} - ${format(end, isSameMonth(start, end) ? 'd, yyyy' : 'MMMM d, yyyy')}`
}
