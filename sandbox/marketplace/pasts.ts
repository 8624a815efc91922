import { day } from '../clock.ts'
import type { Ledger } from './ledger.ts'

/** What the first customers have lived through before the marketplace starts. */
export function bringPasts({ advisors, world }: Ledger) {
  const clara = world.customers.withEmail('customer@example.com')!
  clara.mails = advisors.all.slice(0, 5).map((advisor, index) => ({
    id: 4701 + index,
    box: 'inbox',
    advisor,
    type: 11,
    subject: advisor.title ?? 'A word for you',
    body: `<p>${advisor.approach ?? 'Write to me whenever you want.'}</p>`,
    at: world.clock.now() - (index + 1) * day,
    isRead: index > 1,
    cost: 0,
    isPaid: false,
  }))
}
