import { pastChats } from '../chats/past-chats.ts'
import type { Ledger } from './ledger.ts'
import { bringMails } from './mailboxes.ts'
import { bringNotifications } from './notifications.ts'
import { chooseOffer } from './redeemable-offers.ts'

/** What the first customers have lived through before the marketplace starts. */
export function bringPasts(ledger: Ledger) {
  const { clock, customers } = ledger.world
  const now = clock.now()
  const clara = customers.withEmail('customer@example.com')!
  const greta = customers.withEmail('greta@example.com')!
  clara.sessions = pastChats(ledger, clara)
  chooseOffer(clara, 'for a payment', now)
  bringMails(ledger, clara)
  bringNotifications(clara, now, 12, [0, 1, 4])
  bringNotifications(greta, now, 4, [2])
}
