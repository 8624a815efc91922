import { portraitOf } from '../advisors/listing-forms.ts'
import type { RunningChat } from './running-chat.ts'

/** A running chat as it travels. */
export function sessionOf(chat: RunningChat, request: Request) {
  const { customer, advisor, id, isPaidLater, endReason } = chat.session
  return {
    advisorId: advisor.id,
    consumerId: customer.id,
    listingId: advisor.listingId,
    id,
    status: chat.status,
    availableTimeSeconds: chat.session.paidSeconds,
    webtrack: 0,
    channels: { ...chat.keys, channelNames: chat.channelNames, expiration: null },
    chatAdvisor: {
      userId: advisor.id,
      advisorName: advisor.name,
      profilePictureUrl: portraitOf(advisor, request),
      averageRating: advisor.rating,
      ratingsCount: advisor.reviewCount,
    },
    chatConsumer: {
      userId: customer.id,
      name: customer.name,
      consumerSince: customer.registeredAt,
      avgFeedbackToAdvisor: 0,
      totalEarningsForAdvisor: null,
    },
    isPostPay: isPaidLater,
    endReason,
    countdownAnimationDuration: 60,
    consumerWaitDuration: 90,
  }
}
