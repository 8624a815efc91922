import { Token } from '#core/locator/service-locator.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { Discounts, MarketingCampaigns } from '#data/models/remote-content.ts'
import type { Listings } from './listings.ts'

/** Campaigns that make advisors cheaper for customers who have paid before. */
export class Campaigns {
  readonly #running: MarketingCampaigns
  readonly #listings: Listings
  readonly #user: StoredUser
  /** Those that had advisors for this customer when they were asked for last. */
  readonly #found = new Set<Discounts>()

  constructor(running: MarketingCampaigns, listings: Listings, user: StoredUser) {
    this.#running = running
    this.#listings = listings
    this.#user = user
  }

  /** What a running campaign takes off, the first one's where none is named, if it counts for this customer and has advisors. */
  async fetchDiscounts(guid?: string | null): Promise<Discounts | null> {
    const running = this.#running.marketingCampaignList.flatMap(({ discounts }) => discounts ?? [])
    const discounts = running.find(({ campaignGuid }) => !guid || campaignGuid === guid)
    if (!discounts) return null
    try {
      const user = await this.#user.getStoredUser()
      if (!user?.firstBilledMinuteDate) return null
      const { campaignGuid } = discounts
      const { listings } = await this.#listings.fetchDiscountedListings({ campaignGuid, pageNumber: 1, limit: 1 })
      if (listings?.length) this.#found.add(discounts)
      else this.#found.delete(discounts)
    } catch {
      // What was known still counts.
    }
    return this.#found.has(discounts) ? discounts : null
  }
}

export const campaigns = new Token<Campaigns>('Campaigns')
