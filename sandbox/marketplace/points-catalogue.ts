import type { PointsEntry } from './records.ts'

/** A way to earn points. */
interface Activity {
  id: string
  name: string
  points: number
  /** HTML. */
  description: string
  isRecurring?: boolean
  /** What entries of it are called, where that differs from its name. */
  entries?: readonly string[]
}

/** Something that points buy. */
interface Reward {
  id: string
  name: string
  /** None: it can only be looked at. */
  points: number
  /** Dollars that it adds to the balance. */
  balance?: number
  /** HTML, with "{{POINTS}}" where the price goes. */
  offer: string
  thanks: string
}

export const pushActivity: Activity = {
  id: 'push',
  name: 'Turn on notifications',
  points: 50,
  description:
    '<p>Hear at once when an advisor has answered.</p><p><a href="https://go.vixo.example/Pqiz/pushnotifications">Turn on notifications</a></p>',
}

export const activities: readonly Activity[] = [
  {
    id: 'reading',
    name: 'Talk with an advisor',
    points: 1,
    description:
      '<p>Every dollar that you spend on a reading is worth a point.</p><p><a href="https://www.vixo.example/app/topics">Find an advisor</a></p>',
    isRecurring: true,
    entries: ['Chat reading', 'Call reading'],
  },
  pushActivity,
  {
    id: 'app',
    name: 'Install the app',
    points: 100,
    description: '<p>Take your advisors along.</p><p><a href="https://go.vixo.example/installapp">Get the app</a></p>',
  },
  {
    id: 'birthday',
    name: 'Celebrate your birthday',
    points: 100,
    description: '<p>We add the points on the day. Is it in your profile?</p>',
  },
  {
    id: 'friend',
    name: 'Tell a friend',
    points: 250,
    description: '<p>The points are yours when your friend has had a first reading.</p>',
  },
  {
    id: 'welcome',
    name: 'Join Vixo Rewards',
    points: 100,
    description: '<p>Thank you for being with us!</p>',
    entries: ['Welcome to Vixo Rewards'],
  },
]

const money = (dollars: number, points: number): Reward => ({
  id: `reading-${dollars}`,
  name: `$${dollars} for your next reading`,
  points,
  balance: dollars,
  offer: `<p>Turn <strong>{{POINTS}} points</strong> into $${dollars}. They are added to your balance at once.</p>`,
  thanks: `<p>Thank you! We have turned {{POINTS}} points into <strong>$${dollars}</strong> for your next reading.</p>`,
})

export const rewards: readonly Reward[] = [
  money(5, 500),
  money(12, 1000),
  {
    id: 'birth-chart',
    name: 'Your birth chart as a print',
    points: 750,
    offer: '<p>Drawn for you and sent to your home, for <strong>{{POINTS}} points</strong>.</p>',
    thanks: '<p>Thank you! Your chart is on its way.</p>',
  },
  money(150, 10_000),
  {
    id: 'live-events',
    name: 'Live events with our advisors',
    points: 0,
    offer: '<p>Members of the highest tier are invited to them. There is nothing to redeem.</p>',
    thanks: '',
  },
]

export const activityOf = ({ why }: PointsEntry): Activity | undefined =>
  activities.find(({ name, entries }) => name === why || entries?.includes(why))
