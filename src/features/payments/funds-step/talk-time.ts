import { Token } from '#core/locator/service-locator.ts'
import type { AppLogger } from '#core/logger/app-logger.ts'
import { type ApiClient, path } from '#core/network/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { type FeesEnvelop, PostPayEligibilityResponse, PriceBuckets, type UserPriceBucket } from '#data/models/funds.ts'
import type { Listing } from '#data/models/listing.ts'

/** What talking with an advisor can be paid with: amounts to choose from, or afterwards. */
export class TalkTime {
  constructor(
    private readonly api: ApiClient,
    private readonly user: Pick<StoredUser, 'getStoredUserId'>,
    private readonly logger: AppLogger,
  ) {}

  async fetchPriceBuckets(listingId: number): Promise<readonly UserPriceBucket[]> {
    const id = await this.user.getStoredUserId()
    const query = { listingId }
    const { userPriceBuckets } = await this.api.get(path`users/${id}/price-buckets`, PriceBuckets, { query })
    return userPriceBuckets.filter(({ totalPrice }) => totalPrice > 0)
  }

  /** Whether this customer may chat first and pay afterwards. Where that can't be told, they pay before. */
  async isPostPayAvailable(): Promise<boolean> {
    this.logger.info('Will attempt to search PostPayAvailability')
    try {
      const id = await this.user.getStoredUserId()
      const address = path`users/${id}/chat/post-pay-eligibility`
      const { isAvailable } = await this.api.get(address, PostPayEligibilityResponse)
      this.logger.info(`Success search PostPayAvailability: ${isAvailable}`)
      return isAvailable
    } catch {
      this.logger.error('Error search PostPayAvailability')
      return false
    }
  }
}

/** How long a typed amount lasts, in whole minutes: as the quote says, or else as the price does. */
export const minutesFor = (amount: number, quote: FeesEnvelop, pricePerMinute: number) =>
  Math.trunc(quote.fees.charges.length || !pricePerMinute ? quote.talkTime.estimated : amount / pricePerMinute)

export const pricePerMinuteOf = (listing?: Listing) => listing?.pricePerMinute ?? listing?.serviceRateAmount ?? 0

export const talkTime = new Token<TalkTime>('TalkTime')
