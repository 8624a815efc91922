import { expect, test } from 'vitest'
import { Streak } from '#data/models/loyalty.ts'
import { isReached, streakViewFor } from './streak-view.ts'

// In California it is still the evening of 5 April.
const now = Date.parse('2026-04-06T05:00:00Z')
const today = '2026-04-05T09:10:00'
const yesterday = '2026-04-04T21:00:00'

test.each([
  [3, null, { title: 'Your potential is waiting.', days: 3, button: 'Connect Now', isMilestone: false }],
  [2, today, { title: 'Congratulations!', days: 2, button: 'See Rewards', isMilestone: true }],
  [2, yesterday, { body: 'Keep your streak going!', days: 2, button: 'Connect Now', isMilestone: true }],
  [1, '2026-03-05T09:10:00', { body: 'You’re 1 reading away from 500 points!' }],
  [7, today, { body: 'You earned 1500 points! Connect tomorrow to \nstart a new streak.', button: 'See Rewards' }],
  [7, yesterday, { title: 'Your potential is waiting.', days: 0, button: 'Connect Now' }],
  [9, today, { title: '', body: '', days: 9, button: 'Connect Now' }],
  [0, yesterday, { title: 'Restart your journey.', days: 0 }],
])('a streak of %i days, extended last on %s', (daysInStreak, lastActivityDate, view) => {
  expect(streakViewFor(new Streak({ daysInStreak, lastActivityDate }), now)).toMatchObject(view)
})

test('whoever is beyond the last milestone has not reached it this time', () => {
  expect([2, 5, 7].map((milestone) => isReached(milestone, 9))).toEqual([true, true, false])
})
