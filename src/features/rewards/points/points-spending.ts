import { ApiError, isRefusal } from '#core/network/index.ts'
import type { LoyaltyTransaction } from '#data/models/points-and-rewards.ts'
import type { RewardsRepository } from './rewards-repository.ts'

/** Where it is `unknown`, the points may have gone: find out before anything is spent again. */
export type SpendingOutcome = 'spent' | 'refused' | 'unknown'

/** Buys rewards with points. Where an answer gets lost, the history tells whether they have gone. */
export class PointsSpending {
  #rewardId = ''
  /** The ids of the entries from before. */
  #known: ReadonlySet<string> = new Set()

  constructor(private readonly rewards: Pick<RewardsRepository, 'redeem' | 'fetchTransactions'>) {}

  async spend(
    reward: { readonly id: string; readonly pointsToBeRedeemed: number },
    history: readonly LoyaltyTransaction[],
  ): Promise<SpendingOutcome> {
    this.#rewardId = reward.id
    this.#known = new Set(history.map(({ id }) => id))
    try {
      return (await this.rewards.redeem(reward.id, reward.pointsToBeRedeemed)) ? 'spent' : 'refused'
    } catch (error) {
      if (!(error instanceof ApiError)) throw error
      return isRefusal(error) ? 'refused' : this.findOut()
    }
  }

  /** What has become of the last one. */
  async findOut(): Promise<SpendingOutcome> {
    try {
      const history = await this.rewards.fetchTransactions()
      const isSpent = history.some(
        ({ id, rewardInfo }) => rewardInfo?.rewardId === this.#rewardId && !this.#known.has(id),
      )
      return isSpent ? 'spent' : 'refused'
    } catch (error) {
      if (!(error instanceof ApiError)) throw error
      return 'unknown'
    }
  }
}
