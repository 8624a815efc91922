import { expect, test } from 'vitest'
import { AvailableTime, Schedule } from '#data/models/listing.ts'
import { findToday, formatDayLabel, formatTimeSlot } from './schedule-texts.ts'

test.each([
  ['00:00:00', '00:00:00', '24 hours'],
  ['00:00:00', '00:30:00', 'Midnight - 12:30 AM'],
  ['12:30:00', '13:05:00', '12:30 PM - 1:05 PM'],
  ['22:00:00', '00:00:00', '10:00 PM - Midnight'],
  ['9 o’clock', '10:00:00', ''],
])('%s to %s reads "%s"', (startTime, endTime, text) => {
  expect(formatTimeSlot(new AvailableTime({ startTime, endTime }))).toBe(text)
})

test('days are those of the calendar, wherever the customer is', () => {
  expect(formatDayLabel('2026-03-04T00:00:00')).toBe('Wed, Mar 4')
  expect(formatDayLabel('soon')).toBe('')
  const days = ['2026-03-04T00:00:00', '2026-03-05T00:00:00'].map((day) => new Schedule({ day }))
  expect(findToday(days, new Date(2026, 2, 5, 23, 59))).toBe(days[1])
  expect(findToday(days, new Date(2026, 2, 6))).toBeUndefined()
})
