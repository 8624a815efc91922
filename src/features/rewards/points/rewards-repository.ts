import { type Clock, raiseLater } from '#core/controller/lifetime.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, path, RefusedError, reportFault, UnconfirmedError } from '#core/network/index.ts'
import { Once } from '#core/network/once.ts'
import { CustomerEntries } from '#core/storage/customer-entries.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { list, optional, record, text } from '#core/values/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import {
  LoyaltyActivitiesResponse,
  type LoyaltyActivity,
  LoyaltyRedeemRewardResponse,
  LoyaltyReward,
  type LoyaltyTransaction,
  LoyaltyTransactionsResponse,
  RewardsProgress,
} from '#data/models/points-and-rewards.ts'

/** A reward that was bought, if there is one since the last look. */
class Purchase extends record('Purchase', {
  rewardId: optional(text),
  /** Of all that were bought till then, as the history names them. */
  known: list(text),
}) {}

/** How the signed-in customer earns points, and what they buy. Lists come whole. */
export class RewardsRepository {
  /** One at a time: all go by the name "points". */
  readonly #purchases: Once<Purchase>
  /** The purchase before one that the marketplace hasn't answered for. */
  readonly #beforeOpen: CustomerEntries<Purchase>

  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
    store: SecuredStore,
    clock: Clock,
    /** Hears when a reward has been bought, also where the page that has asked for it was left. */
    private readonly bought: () => void,
  ) {
    this.#purchases = new Once(clock)
    this.#beforeOpen = new CustomerEntries(store, 'open_purchase', Purchase)
  }

  async fetchProgress(): Promise<RewardsProgress> {
    return this.api.get(path`loyalty/users/${await this.#userId()}/progress-bar`, RewardsProgress)
  }

  async fetchActivities(): Promise<readonly LoyaltyActivity[]> {
    const call = path`loyalty/users/${await this.#userId()}/activities`
    return (await this.api.get(call, LoyaltyActivitiesResponse)).activities
  }

  async fetchRewards(): Promise<readonly LoyaltyReward[]> {
    return this.api.get(path`loyalty/users/${await this.#userId()}/rewards`, list(LoyaltyReward))
  }

  /** In the marketplace's order. */
  async fetchTransactions(): Promise<readonly LoyaltyTransaction[]> {
    const call = path`loyalty/users/${await this.#userId()}/transactions`
    return (await this.api.get(call, LoyaltyTransactionsResponse)).transactions
  }

  /** Answers with what was bought: it may be an earlier reward, whose answer got lost. */
  redeem(rewardId: string, points: number): Promise<Purchase> {
    const purchase = this.#purchases.make('points', {
      send: async (before) => {
        const userId = await this.#userId()
        // A phone may end the app at any moment.
        await this.#beforeOpen.put(userId, before!).catch(raiseLater)
        const query = { rewardsId: rewardId, pointsToBeRedeemed: points }
        const call = path`loyalty/users/${userId}/points/redeem`
        const { redeemSuccess } = await this.api.post(call, {}, LoyaltyRedeemRewardResponse, { query })
        if (!redeemSuccess) throw new RefusedError()
        return new Purchase({ rewardId, known: [] })
      },
      find: this.#findNew,
    })
    return this.#untilKnown(purchase)
  }

  /** What becomes of the last purchase, where that isn't known yet. The app may have ended meanwhile. */
  async follow(): Promise<Purchase | undefined> {
    const before = await this.#beforeOpen.find(await this.#userId())
    const resume = () => before && this.#purchases.resume('points', before, this.#findNew)
    const purchase = this.#purchases.follow('points') ?? resume()
    return purchase ? this.#untilKnown(purchase) : undefined
  }

  async #untilKnown(purchase: Promise<Purchase>): Promise<Purchase> {
    let isKnown = true
    try {
      const found = await purchase
      this.bought()
      return found
    } catch (error) {
      isKnown = !(error instanceof UnconfirmedError)
      throw error
    } finally {
      if (isKnown) await this.#forgetOpen().catch(reportFault)
    }
  }

  async #forgetOpen() {
    await this.#beforeOpen.remove(await this.#userId())
  }

  /** The history may begin with the oldest: what is new in it tells of another purchase. */
  readonly #findNew = async (before?: Purchase) => {
    const all = (await this.fetchTransactions()).filter(({ rewardInfo }) => rewardInfo)
    const bought = before && all.find(({ id }) => !before.known.includes(id))
    if (before && !bought) return before
    return new Purchase({ rewardId: bought?.rewardInfo?.rewardId, known: all.map(({ id }) => id) })
  }

  #userId() {
    return this.user.getStoredUserId()
  }
}

export const rewardsRepository = new Token<RewardsRepository>('RewardsRepository')
