import type { OneShot } from '#core/controller/index.ts'
import { flag, int, optional, record } from '#core/values/index.ts'
import type { ListingSort } from '#data/models/listing-filters.ts'
import { type LoyaltyTierKey, type SessionFeeEligibility, Streak, type UserSegment } from '#data/models/loyalty.ts'
import type { Discounts } from '#data/models/remote-content.ts'
import type { TopicEntry } from '#data/topic-catalogue.ts'
import type { AdvisorsInRow } from './home-row.ts'

export interface TopicRow extends AdvisorsInRow {
  readonly topic: TopicEntry
  /** By which reports know it. */
  readonly name: string
  /** Its advisors are cheaper now. Such a row stands for no topic. */
  readonly discounts: Discounts | null
  /** It stands among the others, also where nobody is free any more. */
  readonly hasPlace: boolean
}

export interface HomeState {
  /** What stands above the advisors has its place, so that home can be shown. */
  readonly isReady: boolean
  readonly isVisitor: boolean
  /** Those of the running campaigns that have advisors for this customer. Null until they are known. */
  readonly discounts: readonly Discounts[] | null
  readonly favorites: AdvisorsInRow
  readonly rows: readonly TopicRow[]
  /** In which order the advisors of topics stand. */
  readonly sortedBy: ListingSort | null
  /** Null until it is known, 'none' for who takes no part in the loyalty programme. */
  readonly standing: { readonly tier: LoyaltyTierKey; readonly points: number } | 'none' | null
  readonly hasBalanceFailed: boolean
  readonly sessionFeeEligibility: SessionFeeEligibility | null
  /** Undefined until it is known, null where none is counted. */
  readonly streak: Streak | null | undefined
  readonly hasStreakFailed: boolean
  readonly isLookingForFunds: boolean
  /** Whoever has nothing to pay with adds that first. */
  readonly wayToFunds?: OneShot<'addFunds' | 'paymentMethod'>
  readonly failure?: OneShot<unknown>
}

export type HomeEvent =
  /** The customer sees home now, or no longer. Whoever is back from a page above it, or from outside, has been there. */
  | { type: 'shown'; isBack?: boolean }
  | { type: 'hidden' }
  | { type: 'load'; isBack?: boolean }
  | { type: 'loadRows' }
  | { type: 'loadStanding' }
  | { type: 'loadStreak' }
  | { type: 'advisorsChanged' }
  | { type: 'retryStreak' }
  | { type: 'retryBalance' }
  | { type: 'retryFavorites' }
  | { type: 'retryRow'; topicId: number }
  | { type: 'toggleFavorite'; listingId: number; isFavorite: boolean }
  | { type: 'bellTapped' }
  | { type: 'addFundsTapped' }
  | { type: 'rewardsTapped' }
  | { type: 'feeLineTapped'; segment: UserSegment | null }
  | { type: 'slideTapped'; campaignName: string }
  | { type: 'streakLinkTapped'; link: 'See Rewards' | 'Connect Now' }
  | { type: 'categoryTapped'; name: string }
  | { type: 'exploreCategoriesTapped' }
  | { type: 'bestMatchTapped' }
  | { type: 'rowScrolled'; source: string }

/** What home began with last time, so that it begins with the same places. */
export class LastHome extends record('LastHome', {
  customerId: int,
  isInRewards: flag,
  streak: optional(Streak),
}) {}
