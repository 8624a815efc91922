import type { DateTime } from '#core/values/index.ts'

/** A date as it is typed, field by field. */
export interface BirthDateEntry {
  readonly month: string
  readonly day: string
  readonly year: string
}

type Messages = { readonly [Field in keyof BirthDateEntry]?: string }

export const noBirthDate: BirthDateEntry = { month: '', day: '', year: '' }

const daysIn = (month: number, year: number | null) =>
  // Without a year nobody knows of a 29 February.
  new Date(Date.UTC(year ?? 2001, month, 0)).getUTCDate()

/** What is wrong with the fields as they are by now. Empty ones are only still to come. */
export function validateBirthDate(entry: BirthDateEntry, thisYear = new Date().getFullYear()): Messages {
  const [month, day, year] = [entry.month, entry.day, entry.year].map((text) => (text ? Number(text) : null)) as [
    number | null,
    number | null,
    number | null,
  ]
  const yearMessage = year === null || (year >= 1900 && year <= thisYear) ? undefined : 'Invalid year'
  if (month === null) {
    const isEarly = day !== null
    return { month: isEarly ? 'Month cannot be empty before entering day number' : undefined, year: yearMessage }
  }
  if (month < 1 || month > 12) return { month: 'Month number must be between 1 and 12', year: yearMessage }
  const isDay = day === null || (day >= 1 && day <= daysIn(month, year))
  return { day: isDay ? undefined : 'Day number is not valid for this month', year: yearMessage }
}

/** "03/05/1990", or nothing for a date that isn't whole. */
export const formatBirthDate = ({ month, day, year }: BirthDateEntry) =>
  month && day && year ? `${month.padStart(2, '0')}/${day.padStart(2, '0')}/${year}` : ''

/** As accounts keep it: midnight, without a zone. */
export const isoBirthDate = ({ month, day, year }: BirthDateEntry) =>
  `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}T00:00:00.000`

export function entryOf(date: DateTime | null): BirthDateEntry {
  const [year, month, day] = date?.toJson().slice(0, 10).split('-') ?? []
  return year && month && day ? { month, day, year } : noBirthDate
}
