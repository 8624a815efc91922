/**
 * Describes opening hours as weeks of seven entries, one for each weekday from Sunday on, so that
 * `date.getDay()` can index a week directly. `week` repeats the same slots on the days it is given
 * and leaves the others an empty list.
 */
export type Slots = readonly (readonly [from: string, to: string])[]

/** The days count from Sunday. */
const week = (days: number[], ...slots: Slots): Slots[] =>
  Array.from({ length: 7 }, (_, day) => (days.includes(day) ? slots : []))

const everyDay = [0, 1, 2, 3, 4, 5, 6]
const workdays = [1, 2, 3, 4, 5]
/**
 * Sunday is 0 and Saturday 6, so the weekend's days stand at both ends of the week.
 */
const weekend = [0, 6]

/** The weeks that advisors keep, day by day. */
export const weeks: readonly Slots[][] = [
  week(workdays, ['09:00', '17:00']),
  week(workdays, ['09:00', '12:30'], ['18:00', '21:00']),
  week([1, 2, 4, 5], ['06:30', '13:00']),
  week([2, 3, 4, 5, 6], ['16:00', '23:00']),
  week(everyDay, ['19:00', '23:30']),
  week(everyDay, ['00:00', '00:00']),
  week([1, 3, 5], ['10:00', '15:00'], ['20:00', '22:00']),
  week([0, 5, 6], ['12:00', '20:00']),
  week([3, 4, 5, 6], ['00:30', '05:00'], ['22:00', '23:59']),
  week([1, 2, 3, 4], ['08:00', '11:00'], ['13:00', '16:00'], ['19:00', '21:30']),
  week(weekend, ['08:00', '18:00']).map((slots, day) => (day === 3 ? [['18:00', '22:00']] : slots)),
]
