import { MessagingClient } from '#core/analytics/index.ts'
import { ApiClient } from '#core/network/index.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { StoredUser } from '#data/customer/stored-user.ts'
import { InboxRepository } from './inbox-repository.ts'

/** The notifications of a signed-in customer, at the local messaging service. */
export async function openInbox(email = 'customer@example.com') {
  const market = new TestMarketplace()
  await market.signIn(email)
  const user = new StoredUser(market.store)
  const onRequest = ({ headers }: { headers: object }) =>
    void Object.assign(headers, { api_key: 'local-messaging-key' })
  const api = new ApiClient('http://localhost/sandbox/messaging/api/', {
    fetch: market.fetch,
    interceptors: [{ onRequest }],
    report: (error) => void market.reported.push(error),
  })
  const applicationNames = { android: 'com.malvora.vixo', ios: 'com.malvora.vixo' }
  const messaging = new MessagingClient({ api, platform: 'unknown', applicationNames, pushToken: async () => null })
  const inbox = new InboxRepository(messaging, user)
  const analytics = { trackEvent: (...event: (typeof market.events)[number]) => void market.events.push(event) }
  const reported = () => market.control.reports.map(({ name }) => name)
  return { market, user, inbox, analytics, reported }
}
