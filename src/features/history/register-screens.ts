import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { securedStore } from '#core/storage/index.ts'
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
}
