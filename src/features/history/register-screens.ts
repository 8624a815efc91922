import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient } from '#core/network/index.ts'
import { securedStore } from '#core/storage/index.ts'
import { clock } from '#core/timing/index.ts'
import { DateTime, text } from '#core/values/index.ts'
import { draftOf } from '#data/customer/draft.ts'
import { loyalty } from '#data/customer/loyalty-programme.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { registerAdvisorsServices } from '#features/advisors/index.ts'
import { showErrorDialog, showFailure, tellAnywhere, wholeApp } from '#ui/dialogs/index.ts'
import { FeedbackCenterController, feedbackCenterController } from './center/feedback-center-controller.ts'
import { TechnicalRatingController, technicalRatingController } from './details/technical-rating-controller.ts'
import { TransactionDetails, transactionDetails } from './details/transaction-details.ts'
import { TransactionDetailsController, transactionDetailsController } from './details/transaction-details-controller.ts'
import { transactions } from './list/transactions.ts'
import { TransactionsHistoryController, transactionsHistoryController } from './list/transactions-history-controller.ts'
import {
  FeedbackAndReviewController,
  feedbackAndReviewController,
  isRatingRefused,
  Rating,
} from './rating/feedback-and-review-controller.ts'
import { sessionFeedback } from './rating/session-feedback.ts'
import { registerHistoryServices } from './register.ts'

export function registerHistoryScreens(services: ServiceLocator) {
  services.load(registerAdvisorsServices)
  services.load(registerHistoryServices)
  services.factory(feedbackAndReviewController, (args) => {
    const parts = {
      draft: draftOf(services, `rating ${args.conversationType} ${args.sessionId}`, Rating),
      feedback: services.get(sessionFeedback),
      store: services.get(securedStore),
      analytics: services.get(analytics),
      showFailure: (error: unknown) => {
        if (!isRatingRefused(error)) return void showFailure(wholeApp, error)
        void showErrorDialog(wholeApp, 'It seems you already exceeded the rating limit, try again later.')
      },
    }
    return new FeedbackAndReviewController(parts, args)
  })
  services.factory(feedbackCenterController, () => new FeedbackCenterController(services.get(sessionFeedback)))
  services.factory(transactionsHistoryController, () => {
    const today = DateTime.local(services.get(clock).now())
    return new TransactionsHistoryController(services.get(transactions), today)
  })

  services.lazySingleton(transactionDetails, () => {
    return new TransactionDetails(services.get(apiClient), services.get(storedUser))
  })
  services.factory(transactionDetailsController, (transaction) => {
    const parts = {
      details: services.get(transactionDetails),
      loyalty: services.get(loyalty),
      analytics: services.get(analytics),
      clock: services.get(clock),
    }
    return new TransactionDetailsController(parts, transaction)
  })
  services.factory(technicalRatingController, (transaction) => {
    const draft = draftOf(services, `problem ${transaction.majorType} ${transaction.id}`, text)
    return new TechnicalRatingController(services.get(transactionDetails), transaction, draft, tellAnywhere())
  })
}
