import type { Clock } from '#core/controller/index.ts'
import { ApiError, isRefusal } from '#core/network/index.ts'
import { pause } from '#core/timing/index.ts'
import type { LoyaltyTransaction } from '#data/models/points-and-rewards.ts'
import type { RewardsRepository } from './rewards-repository.ts'

/** Where it is `unknown`, the points may have gone: find out before anything is spent again. */
export type SpendingOutcome = 'spent' | 'refused' | 'unknown'

/** In ms. Where a connection breaks, the marketplace may still be at it. */
const lastSteps = 3_000

/** Buys rewards with points. Where an answer gets lost, the history tells whether they have gone. */
export class PointsSpending {
  #rewardId = ''
  /** The ids of the entries from before. */
  #known: ReadonlySet<string> = new Set()

  constructor(
    private readonly rewards: Pick<RewardsRepository, 'redeem' | 'fetchTransactions'>,
    private readonly clock: Clock,
  ) {}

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
      if (isRefusal(error)) return 'refused'
      await pause(lastSteps, this.clock)
      return this.findOut()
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
