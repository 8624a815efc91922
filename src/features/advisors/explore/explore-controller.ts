import type { Analytics } from '#core/analytics/index.ts'
import { latest, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { SessionFeeEligibility } from '#data/models/loyalty.ts'

type ExploreEvent =
  { type: 'opened' } | { type: 'load' } | { type: 'topicTapped'; title: string } | { type: 'searchTapped' }

interface TopicsState {
  readonly sessionFeeEligibility: SessionFeeEligibility | null
}

/** Reports which topics customers are drawn to, and knows what they hear of the session's fee. */
export class ExploreController extends ScreenController<ExploreEvent, TopicsState> {
  constructor(offers: Offers, analytics: Analytics) {
    super({ sessionFeeEligibility: offers.last.sessionFee })
    this.handle({
      opened: () => {
        analytics.trackEvent('Explore Page Viewed')
        this.add({ type: 'load' })
      },
      load: latest(async (_, emit) => {
        await offers.last.recall()
        emit({ sessionFeeEligibility: offers.last.sessionFee })
        emit({ sessionFeeEligibility: await offers.fetchSessionFeeEligibility() })
      }),
      topicTapped: ({ title }) => {
        analytics.trackEvent('Explore Category Clicked', { category: title })
        analytics.trackEvent('Category Clicked', { category: title })
      },
      searchTapped: () => {
        analytics.trackEvent('Search Button Clicked', { screen: 'explore' })
        analytics.trackEvent('Search Button Clicked', { screen: 'topics' })
      },
    })
  }
}

export const exploreController = new Token<ExploreController>('ExploreController')
