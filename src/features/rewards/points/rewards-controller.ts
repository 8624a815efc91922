import type { Analytics } from '#core/analytics/index.ts'
import { type Emit, latest, type OneShot, ScreenController, signal } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import {
  InvalidReplyError,
  NoConnectionError,
  NotFoundError,
  reportFault,
  UnconfirmedError,
} from '#core/network/index.ts'
import type { LoyaltyProgramme } from '#data/customer/loyalty-programme.ts'
import { type Loyalty, type LoyaltyTierKey, TierType } from '#data/models/loyalty.ts'
import type { LoyaltyTransaction, RewardsProgress } from '#data/models/points-and-rewards.ts'
import type { RewardsRepository } from './rewards-repository.ts'
import { tileOfActivity, tileOfReward, type VixoRewardsTileModel } from './rewards-tiles.ts'

export type RewardsTileKind = 'earnPoints' | 'myRewards'

type RewardsEvent =
  | { type: 'opened' }
  /** Loads all anew. What is open stays so, and what is known can be seen meanwhile. */
  | { type: 'load' }
  | { type: 'rewardsExplainerTapped' }
  | { type: 'rewardsTileSelected'; kind: RewardsTileKind; tile: VixoRewardsTileModel }
  | { type: 'rewardsTileClosed'; kind: RewardsTileKind }
  /** Of the reward that is open. */
  | { type: 'rewardsRedeemRequested' }
  /** What becomes of the points that were spent last, also on a page that was left since. */
  | { type: 'checkAgain' }
  /** Of the history, from 1. */
  | { type: 'rewardsPageRequested'; page: number }

export interface Membership {
  readonly availablePoints: number
  /** As the programme writes it; null where no points are lost. */
  readonly pointsExpiration: string | null
  readonly tier: LoyaltyTierKey
  /** The customer has just moved up. */
  readonly isConfetti: boolean
}

interface VixoRewardState {
  /** Null until it is known. */
  readonly found: {
    readonly membership: Membership
    readonly progress: RewardsProgress
    readonly tiles: Readonly<Record<RewardsTileKind, readonly VixoRewardsTileModel[]>>
    readonly transactions: readonly LoyaltyTransaction[]
  } | null
  readonly isLoading: boolean
  /** Why the newest load has brought nothing. */
  readonly failure: 'notMember' | 'offline' | 'other' | null
  /** On each tab. */
  readonly openTiles: Readonly<Record<RewardsTileKind, VixoRewardsTileModel | null>>
  /** Of the last reward that was asked for. While it is unknown whether the points have gone, no other one can be. */
  readonly redemption:
    | { readonly step: 'running' | 'unknown' }
    | { readonly step: 'done'; readonly id: string | null }
    | null
  readonly page: number
  readonly navigateToLearnMore: OneShot<true> | null
}

interface Services {
  readonly loyalty: Pick<LoyaltyProgramme, 'fetchLoyaltyMember' | 'listen'>
  readonly rewards: RewardsRepository
  readonly analytics: Analytics
  /** Tells the programme that push messages are on, if they are. */
  readonly reportPush: () => Promise<void>
  /** No points were spent. The customer may have left the page by then. */
  readonly tellRefusal: () => void
}

/** The customer's part in the loyalty programme: points, tier, and what both are good for. */
export class RewardsController extends ScreenController<RewardsEvent, VixoRewardState> {
  readonly #services: Services

  constructor(services: Services) {
    super({
      found: null,
      isLoading: true,
      failure: null,
      openTiles: { earnPoints: null, myRewards: null },
      redemption: null,
      page: 1,
      navigateToLearnMore: null,
    })
    this.#services = services
    const { rewards } = services
    const open = (emit: Emit<VixoRewardState>, kind: RewardsTileKind, tile: VixoRewardsTileModel | null) =>
      emit.with({ openTiles: { ...this.state.openTiles, [kind]: tile } })

    this.handle({
      opened: async () => {
        this.add({ type: 'checkAgain' })
        await this.handled({ type: 'load' })
        // Not sooner: it may earn points, and the page would wait until all has been loaded anew.
        await services.reportPush()
      },
      load: latest(async (_, emit) => {
        emit.with({ isLoading: true })
        try {
          const found = await this.#find()
          emit.with(found ? { found, failure: null } : { failure: 'notMember' })
          emit.with({ isLoading: false })
        } catch (error) {
          emit.with({ isLoading: false, failure: error instanceof NoConnectionError ? 'offline' : 'other' })
          reportFault(error)
        }
      }),
      rewardsExplainerTapped: (_, emit) => {
        services.analytics.trackEvent('Rewards - Explainer Page Clicked')
        emit.with({ navigateToLearnMore: signal() })
      },
      rewardsTileSelected: ({ kind, tile }, emit) => {
        if (tile.isEnabled) open(emit, kind, tile)
      },
      rewardsTileClosed: ({ kind }, emit) => {
        open(emit, kind, null)
        if (kind !== 'myRewards' || this.state.redemption?.step !== 'done') return
        emit.with({ redemption: null })
        this.add({ type: 'load' })
      },
      rewardsRedeemRequested: async (_, emit) => {
        const { redemption, openTiles } = this.state
        const reward = openTiles.myRewards
        if (!reward?.pointsToBeRedeemed || redemption?.step === 'running' || redemption?.step === 'unknown') return
        if (redemption?.step === 'done' && redemption.id === reward.id) return
        await this.#follow(rewards.redeem(reward.id, reward.pointsToBeRedeemed), emit)
      },
      checkAgain: async (_, emit) => {
        const step = this.state.redemption?.step
        if (!step || step === 'unknown') await this.#follow(rewards.follow(), emit)
      },
      rewardsPageRequested: ({ page }, emit) => emit.with({ page }),
    })
    this.lifetime.onClose(services.loyalty.listen(() => this.add({ type: 'load' })))
  }

  /** Null for a customer who takes no part in the programme. */
  async #find(): Promise<VixoRewardState['found']> {
    const { loyalty, rewards } = this.#services
    const others = Promise.all([
      rewards.fetchProgress(),
      rewards.fetchActivities(),
      rewards.fetchRewards(),
      rewards.fetchTransactions(),
    ])
    // The membership has the first word: without one, nothing else can be loaded either.
    others.catch(() => {})
    const membership = await loyalty.fetchLoyaltyMember().then(membershipOf, (error) => {
      if (error instanceof NotFoundError) return null
      throw error
    })
    if (!membership) return null
    const [progress, activities, offered, transactions] = await others
    const tiles = { earnPoints: activities.map(tileOfActivity), myRewards: offered.map(tileOfReward) }
    return { membership, progress, tiles, transactions }
  }

  async #follow(purchase: ReturnType<RewardsRepository['follow']>, emit: Emit<VixoRewardState>) {
    emit.with({ redemption: { step: 'running' } })
    try {
      const bought = await purchase
      emit.with({ redemption: bought ? { id: bought.rewardId, step: 'done' } : null })
    } catch (error) {
      if (error instanceof UnconfirmedError) emit.with({ redemption: { step: 'unknown' } })
      else {
        emit.with({ redemption: null })
        this.#services.tellRefusal()
        // The points may have gone elsewhere.
        this.add({ type: 'load' })
      }
      reportFault(error)
    }
  }
}

function membershipOf({ tiers: { current }, points }: Loyalty): Membership {
  if (!current || !points) throw new InvalidReplyError(200, 'A member has no tier or no points')
  return {
    availablePoints: points.available,
    pointsExpiration: points.pointsExpiration,
    tier: TierType.of(current.type).key,
    isConfetti: current.notifyTierUpgrade,
  }
}

export const rewardsController = new Token<RewardsController>('RewardsController')
