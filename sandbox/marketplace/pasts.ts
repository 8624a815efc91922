import type { Ledger } from './ledger.ts'
import { bringMails } from './mailboxes.ts'
import { bringNotifications } from './notifications.ts'
import { bringBookings } from './past-bookings.ts'
import { bringFavorites, bringOffers, bringPoints } from './past-rewards.ts'

/** What the first customers have lived through before the marketplace starts. */
export function bringPasts(ledger: Ledger) {
  const { clock, customers } = ledger.world
  const now = clock.now()
  const clara = customers.withEmail('customer@example.com')!
  const greta = customers.withEmail('greta@example.com')!
  bringBookings(ledger, clara)
  bringFavorites(ledger.advisors, clara)
  bringPoints(clara)
  bringOffers(ledger.advisors, clara)
  bringMails(ledger, clara)
  bringNotifications(clara, now, 12, [0, 1, 4])
  bringNotifications(greta, now, 4, [2])
}
