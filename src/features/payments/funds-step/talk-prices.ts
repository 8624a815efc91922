import type { Clock } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { AppLogger } from '#core/logger/app-logger.ts'
import { type ApiClient, path, RequestTimeoutError, reportFault } from '#core/network/index.ts'
import { within } from '#core/timing/index.ts'
import type { CustomerBalance } from '#data/customer/customer-balance.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { Listing } from '#data/models/listing.ts'
import { PostPayEligibilityResponse, PriceBuckets, type UserPriceBucket } from '#data/models/top-ups.ts'

/** In ms. A chat waits a minute for its customer to pay: whatever takes longer is done without, or asked for again. */
const patience = 8_000

/** What talking with an advisor can be paid with: amounts to choose from, or afterwards. */
export class TalkPrices {
  constructor(
    private readonly api: ApiClient,
    private readonly user: Pick<StoredUser, 'getStoredUserId'>,
    private readonly balance: Pick<CustomerBalance, 'fetchFeeQuote'>,
    private readonly logger: AppLogger,
    private readonly clock: Clock,
  ) {}

  /** For what can be done without: nothing where it fails, whatever the reason, or takes too long. */
  ifInTime<T>(work: Promise<T>): Promise<T | undefined> {
    return within(patience, work, this.clock).catch((error) => {
      reportFault(error)
      return undefined
    })
  }

  async fetchPriceBuckets(listingId: number): Promise<readonly UserPriceBucket[]> {
    const id = await this.user.getStoredUserId()
    const query = { listingId }
    const found = await this.#inTime(this.api.get(path`users/${id}/price-buckets`, PriceBuckets, { query }))
    return found.userPriceBuckets.filter(({ totalPrice, minuteQuantity }) => totalPrice > 0 && minuteQuantity > 0)
  }

  /** How long a typed amount lasts, in whole minutes: as the quote says, or else as the price does. */
  async findMinutes(listing: Listing, amount: number): Promise<number> {
    const { fees, talkTime } = await this.#inTime(this.balance.fetchFeeQuote(listing.id, amount))
    return Math.trunc(fees.charges.length || !listing.price ? talkTime.estimated : amount / listing.price)
  }

  /** Whether this customer may chat first and pay afterwards. Where that can't be told, they pay before. */
  async isPostPayAvailable(): Promise<boolean> {
    this.logger.info('Will attempt to search PostPayAvailability')
    const id = await this.user.getStoredUserId()
    const address = path`users/${id}/chat/post-pay-eligibility`
    const found = await this.ifInTime(this.api.get(address, PostPayEligibilityResponse))
    if (found) this.logger.info(`Success search PostPayAvailability: ${found.isAvailable}`)
    else this.logger.error('Error search PostPayAvailability')
    return found?.isAvailable ?? false
  }

  async #inTime<T>(work: Promise<T>): Promise<T> {
    const found = await within(patience, work, this.clock)
    if (!found) throw new RequestTimeoutError()
    return found
  }
}

export const talkPrices = new Token<TalkPrices>('TalkPrices')
