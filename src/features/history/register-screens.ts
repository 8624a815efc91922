import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { securedStore } from '#core/storage/index.ts'
import { clock } from '#core/timing/index.ts'
import { DateTime } from '#core/values/index.ts'
import { FeedbackCenterController, feedbackCenterController } from './center/feedback-center-controller.ts'
import { transactions } from './list/transactions.ts'
import { TransactionsHistoryController, transactionsHistoryController } from './list/transactions-history-controller.ts'
import { FeedbackAndReviewController, feedbackAndReviewController } from './rating/feedback-and-review-controller.ts'
import { sessionFeedback } from './rating/session-feedback.ts'
import { registerHistoryServices } from './register.ts'

export function registerHistoryScreens(services: ServiceLocator) {
  services.load(registerHistoryServices)
  services.factory(feedbackAndReviewController, (args) => {
    const parts = {
      feedback: services.get(sessionFeedback),
      store: services.get(securedStore),
      analytics: services.get(analytics),
    }
    return new FeedbackAndReviewController(parts, args)
  })
  services.factory(feedbackCenterController, () => new FeedbackCenterController(services.get(sessionFeedback)))
  services.factory(transactionsHistoryController, () => {
    const today = DateTime.local(services.get(clock).now())
    return new TransactionsHistoryController(services.get(transactions), today)
  })
}
