import { californiaToday } from '#data/california.ts'
import type { Streak } from '#data/models/loyalty.ts'

export interface StreakView {
  readonly title: string
  readonly body: string
  /** As they are shown. */
  readonly days: number
  readonly isMilestone: boolean
  readonly button: 'See Rewards' | 'Connect Now'
}

/** After so many days there are points; after the last one a new streak begins. */
export const milestones = [
  { days: 2, points: 500 },
  { days: 5, points: 1000 },
  { days: 7, points: 1500 },
] as const

const potential = 'Your potential is waiting.'
const keepGoing = 'Keep your streak going!'

interface Message {
  readonly title: string
  /** Today counts already. */
  readonly extended: string
  readonly open: string
}

const messages: Readonly<Record<number, Message>> = {
  1: {
    title: potential,
    extended: "You're 1 day closer to 500 points!",
    open: 'You’re 1 reading away from 500 points!',
  },
  2: {
    title: 'Congratulations!',
    extended: 'You earned 500 points! Keep your streak going for more points.',
    open: keepGoing,
  },
  3: { title: potential, extended: keepGoing, open: keepGoing },
  4: {
    title: 'Embrace wisdom.',
    extended: 'You’re 1 day closer to 1000 points!',
    open: 'You’re 1 reading away from 1000 points!',
  },
  5: {
    title: 'Congratulations!',
    extended: 'You earned 1000 points! Keep your streak going for more points.',
    open: keepGoing,
  },
  6: {
    title: 'Clarity ahead.',
    extended: 'You’re 1 day closer to 1500 points!',
    open: 'You’re 1 reading closer to 1500 points!',
  },
}

/** What the customer hears of their streak. The marketplace writes dates as the clock in California tells them. */
export function streakViewFor({ daysInStreak, lastActivityDate }: Streak, now: number): StreakView {
  const days = daysInStreak ?? 0
  if (!lastActivityDate) return view(potential, 'Start a streak today to earn extra points!', days, false)
  if (days === 0) {
    const body = 'Get a reading today to restart your streak and\n come back everyday to keep your streak going!'
    return view('Restart your journey.', body, 0, false)
  }
  const isExtended = lastActivityDate.slice(0, 10) === californiaToday(now).toJson().slice(0, 10)
  if (days === 7) {
    return isExtended
      ? view('Congratulations!', 'You earned 1500 points! Connect tomorrow to \nstart a new streak.', 7, true)
      : view(potential, 'Connect today to start a new streak!', 0, false)
  }
  const message = messages[days]
  return view(message?.title ?? '', (isExtended ? message?.extended : message?.open) ?? '', days, isExtended)
}

function view(title: string, body: string, days: number, isExtended: boolean): StreakView {
  const isMilestone = milestones.some((milestone) => milestone.days === days)
  return { title, body, days, isMilestone, button: isMilestone && isExtended ? 'See Rewards' : 'Connect Now' }
}

/** The last milestone stands for a whole streak: whoever is beyond it hasn't reached it this time. */
export const isReached = (milestone: number, days: number) => (milestone === 7 ? days === 7 : days >= milestone)
