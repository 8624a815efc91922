import { needed, optional, type RouteTable } from '#core/navigation/index.ts'
import type { FeedbackReviewArgs } from '#data/feedback-review-args.ts'
import type { InAppMessage } from '#data/models/in-app-messages.ts'
import type { Mail } from '#data/models/mail.ts'
import type { Transaction } from '#data/models/transactions.ts'
import type { OfferDetailsArgs } from '#data/offer-details-args.ts'
import type { TechnicalRatingController } from '#features/history/details/technical-rating-controller.ts'
import { forCustomers } from './for-customers.tsx'

/** Mail and notifications, offers and rewards, feedback, and what was paid. */
export const messageRoutes = {
  mail: { path: '/mail', load: forCustomers(() => import('#features/messages/mail/mailbox-screen.tsx')) },
  mailDetail: {
    path: '/mailDetail',
    isPrivate: true,
    extra: needed<{ mailDetail: Mail; isFromReply?: boolean }>(),
    load: () => import('#features/messages/mail/mail-detail-screen.tsx'),
  },
  mailDetailReply: {
    path: '/mailDetailReply',
    extra: needed<Mail>(),
    load: () => import('#features/messages/mail/mail-reply-screen.tsx'),
  },
  notificationsAndOffers: {
    path: '/notificationsAndOffers',
    still: true,
    homeAfterLink: true,
    load: forCustomers(() => import('#features/messages/notifications/notifications-and-offers-screen.tsx')),
  },
  notificationsAndOffersDetails: {
    path: '/notificationsAndOffers/notificationsAndOffersDetails',
    isPrivate: true,
    still: true,
    extra: needed<{ message: InAppMessage }>(),
    load: () => import('#features/messages/notifications/notification-detail-screen.tsx'),
  },
  pushNotifications: {
    path: '/pushNotifications',
    still: true,
    load: () => import('#features/messages/push/push-permission-screen.tsx'),
  },

  myOffers: {
    path: '/myOffers',
    still: true,
    extra: optional<{ hasBackArrowKey: boolean }>(),
    load: forCustomers(() => import('#features/rewards/my-offers/my-offers-screen.tsx')),
  },
  offerDetails: {
    path: '/offerDetails',
    extra: needed<OfferDetailsArgs>(),
    load: () => import('#features/rewards/offer/offer-details-screen.tsx'),
  },
  freeMinutes: {
    path: '/freeMinutes',
    isPrivate: true,
    load: forCustomers(() => import('#features/rewards/free-minutes/free-minutes-screen.tsx')),
  },
  freeMinutesTips: {
    path: '/freeMinutesTips',
    extra: needed<{ title: string; url: string }>(),
    load: () => import('#features/rewards/free-minutes/free-minutes-tips-screen.tsx'),
  },
  rewards: {
    path: '/rewards',
    homeAfterLink: true,
    load: forCustomers(() => import('#features/rewards/points/rewards-screen.tsx')),
  },

  feedbackCenter: {
    path: '/feedbackCenter',
    load: forCustomers(() => import('#features/history/center/feedback-center-screen.tsx')),
  },
  feedbackAndReview: {
    path: '/feedbackAndReview',
    extra: optional<FeedbackReviewArgs>(),
    load: forCustomers(() => import('#features/history/rating/leave-feedback-screen.tsx')),
  },
  feedbackTips: { path: '/feedbackTips', load: () => import('#features/history/rating/feedback-tips-screen.tsx') },

  transaction: {
    path: '/transaction',
    still: true,
    load: forCustomers(() => import('#features/history/list/transactions-history-screen.tsx')),
  },
  transactionDetails: {
    path: '/transactionDetails',
    still: true,
    extra: needed<{ transaction: Transaction }>(),
    load: () => import('#features/history/details/transaction-details-screen.tsx'),
  },
  transactionHistoryDetailsFeedback: {
    path: '/transactionHistoryDetailsFeedback',
    still: true,
    extra: needed<{ controller: TechnicalRatingController }>(),
    load: () => import('#features/history/details/technical-feedback-screen.tsx'),
  },
} as const satisfies RouteTable
