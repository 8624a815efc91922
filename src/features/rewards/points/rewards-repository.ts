import { type ApiClient, path } from '#core/network/index.ts'
import { list } from '#core/values/index.ts'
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

/** How the signed-in customer earns points, and what they buy. Lists come whole. */
export class RewardsRepository {
  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
  ) {}

  async fetchProgress(): Promise<RewardsProgress> {
    return this.api.get(path`loyalty/users/${await this.#userId()}/progress-bar`, RewardsProgress)
  }

  async fetchActivities(): Promise<readonly LoyaltyActivity[]> {
    const reply = path`loyalty/users/${await this.#userId()}/activities`
    return (await this.api.get(reply, LoyaltyActivitiesResponse)).activities
  }

  async fetchRewards(): Promise<readonly LoyaltyReward[]> {
    return this.api.get(path`loyalty/users/${await this.#userId()}/rewards`, list(LoyaltyReward))
  }

  /** The newest first. */
  async fetchTransactions(): Promise<readonly LoyaltyTransaction[]> {
    const call = path`loyalty/users/${await this.#userId()}/transactions`
    return (await this.api.get(call, LoyaltyTransactionsResponse)).transactions
  }

  /** False: the customer doesn't get the reward, and keeps the points. */
  async redeem(rewardId: string, points: number): Promise<boolean> {
    const query = { rewardsId: rewardId, pointsToBeRedeemed: points }
    const call = path`loyalty/users/${await this.#userId()}/points/redeem`
    return (await this.api.post(call, {}, LoyaltyRedeemRewardResponse, { query })).redeemSuccess
  }

  #userId() {
    return this.user.getStoredUserId()
  }
}
