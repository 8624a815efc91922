import { Hono } from 'hono'
import { day } from '../clock.ts'
import type { Customer } from './customers.ts'
import type { Ledger } from './ledger.ts'
import type { Bill } from './prices.ts'

/** The points that a streak brings on its days. After the last of them a new one begins. */
const rewards: Readonly<Record<number, number>> = { 2: 500, 5: 1000, 7: 1500 }
const longest = 7

const californian = new Intl.DateTimeFormat('sv', {
  timeZone: 'America/Los_Angeles',
  dateStyle: 'short',
  timeStyle: 'medium',
})
/** Such as 2026-03-04T18:20:00. */
const timeIn = (moment: number) => californian.format(moment).replace(' ', 'T')
const dayOf = (moment: number) => Date.parse(timeIn(moment).slice(0, 10)) / day

const daysSince = (moment: number, now: number) => dayOf(now) - dayOf(moment)

/**
 * Counts a reading that has just ended, if it was long and dear enough: customers know from which on. Answers the points
 * that it brings: only the first one of a day counts.
 */
export function extendStreak(customer: Customer, { minutes, rate }: Bill, now: number): number {
  if (minutes < 8 || rate < 6.99) return 0
  const { lastReadingAt, streakDays } = customer
  const since = lastReadingAt === null ? Infinity : daysSince(lastReadingAt, now)
  customer.lastReadingAt = now
  if (since === 0 && streakDays > 0) return 0
  customer.streakDays = since === 1 && streakDays < longest ? streakDays + 1 : 1
  return rewards[customer.streakDays] ?? 0
}

/** The days in a row with a reading. A day without one ends them. */
export function streaks({ world }: Ledger) {
  const now = () => world.clock.now()
  const daysOf = ({ lastReadingAt, streakDays }: Customer) =>
    lastReadingAt !== null && daysSince(lastReadingAt, now()) <= 1 ? streakDays : 0

  world.customerSettings.push((customer) => {
    const isToday = customer.lastReadingAt !== null && daysSince(customer.lastReadingAt, now()) === 0
    const days = daysOf(customer)
    const nameOf = (days: number, when: string) => `day ${days}, ${when}`
    const choices = [1, 2, 3, 4, 5, 6, 7].flatMap((days) => [nameOf(days, 'today'), nameOf(days, 'yesterday')])
    return {
      name: 'streak',
      value: days > 0 ? nameOf(days, isToday ? 'today' : 'yesterday') : customer.lastReadingAt ? 'over' : 'none',
      choices: ['none', 'over', ...choices],
      choose: (choice) => {
        const [, days, when] = /^day (\d), (\w+)$/.exec(choice) ?? []
        customer.streakDays = Number(days ?? 0)
        const ago = when === 'today' ? 0 : when === 'yesterday' ? day : 3 * day
        customer.lastReadingAt = choice === 'none' ? null : now() - ago
      },
    }
  })

  return new Hono()
    .get('/api/users/:id/settings/loyalty-streaks', ({ req, json }) =>
      json({ enabled: world.signedIn(req.raw, req.param('id')).isInRewards }),
    )
    .get('/api/loyalty/users/:id/streaks', ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      const { lastReadingAt } = customer
      const lastActivityDate = lastReadingAt === null ? null : timeIn(lastReadingAt)
      return json({ data: { daysInStreak: daysOf(customer), lastActivityDate }, code: 'success' })
    })
}
