import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { AccountAttentionController } from '#data/customer/account-attention-controller.ts'
import { StoredUser } from '#data/customer/stored-user.ts'
import { MailRepository } from './mail-repository.ts'
import { MailboxController } from './mailbox-controller.ts'

/** The mailbox of a signed-in customer, as it is after its first look. */
export async function openMailbox() {
  const market = new TestMarketplace()
  await market.signIn()
  const user = new StoredUser(market.store)
  const payment = { hasPaymentMethods: async () => true }
  const attention = new AccountAttentionController(market.api, user, payment)
  const analytics = { trackEvent: (...event: (typeof market.events)[number]) => void market.events.push(event) }
  const mails = new MailRepository(market.api, market.clock)
  const failures: unknown[] = []
  const showFailure = (error: unknown) => void failures.push(error)
  const mailbox = new MailboxController({ mails, attention, analytics, showFailure })
  await mailbox.handled({ type: 'opened' })
  return { market, attention, analytics, mails, mailbox, user, failures, showFailure }
}
