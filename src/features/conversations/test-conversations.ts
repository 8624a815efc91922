import { conversions } from '#core/analytics/index.ts'
import { realTime } from '#core/realtime/index.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { FilterParams } from '#data/models/listing-filters.ts'
import { listings } from '#features/advisors/index.ts'
import { registerConversations } from './register.ts'

/** A marketplace with everything that a conversation needs, where nobody comes and goes by themselves. */
export function conversationMarketplace() {
  const market = customerMarketplace()
  const { services, control } = market
  const silence = { client: { time: async () => ({ timetoken: '0' }), subscribe() {}, addListener() {} }, close() {} }
  services.lazySingleton(realTime, () => ({ connect: async () => silence }) as never)
  services.lazySingleton(conversions, () => ({
    logAnalyticsEvent: (name) => void market.events.push([name]),
    logAttributionEvent: () => {},
  }))
  services.load(registerConversations)
  control.choose('Advisors', 'everybody', 'come and go', 'no')

  return Object.assign(market, {
    async findAdvisor(state: string) {
      const search = { pageNumber: 1, limit: 1, filter: new FilterParams({ status: 'any' }) }
      const listing = (await services.get(listings).searchListings(search)).listings![0]!
      control.choose('Advisors', listing.advisor!.name!, 'state', state)
      return services.get(listings).fetchListing(listing.id)
    },
    /** The names of all that was reported, in order. */
    reports: () => market.events.map(([name]) => name),
  })
}
