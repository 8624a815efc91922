import { type Clock, raiseLater } from '#core/controller/lifetime.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, path, RefusedError, reportFault, UnconfirmedError } from '#core/network/index.ts'
import { Once } from '#core/network/once.ts'
import { CustomerEntries } from '#core/storage/customer-entries.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { int, list, optional, record, text, withDefault } from '#core/values/index.ts'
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

/** The last reward that was bought, if there is one. */
class Purchase extends record('Purchase', {
  rewardId: optional(text),
  /** Of its entry in the history. */
  id: optional(text),
  /** How many have been bought. Where the history doesn't begin with the last one, only this tells of another. */
  count: withDefault(int, 0),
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

  /** In the marketplace's order, so far the newest first. */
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
        return new Purchase({ rewardId })
      },
      find: this.#findLast,
    })
    return this.#untilKnown(purchase)
  }

  /** What becomes of the last purchase, where that isn't known yet. The app may have ended meanwhile. */
  async follow(): Promise<Purchase | undefined> {
    const before = await this.#beforeOpen.find(await this.#userId())
    const resume = () => before && this.#purchases.resume('points', before, this.#findLast)
    const purchase = this.#purchases.follow('points') ?? resume()
    return purchase ? this.#untilKnown(purchase) : undefined
  }

  async #untilKnown(purchase: Promise<Purchase>): Promise<Purchase> {
    let isKnown = true
    try {
      return await purchase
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

  readonly #findLast = async () => {
    const all = (await this.fetchTransactions()).filter(({ rewardInfo }) => rewardInfo)
    return new Purchase({ rewardId: all[0]?.rewardInfo?.rewardId, id: all[0]?.id, count: all.length })
  }

  #userId() {
    return this.user.getStoredUserId()
  }
}

export const rewardsRepository = new Token<RewardsRepository>('RewardsRepository')
