import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, path } from '#core/network/index.ts'
import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'
import {
  FeedbackStatus,
  type ListingSession,
  ListingSessionsPage,
  SessionReview,
} from '#data/models/session-feedback.ts'

/** How customers rate their conversations. */
export class SessionFeedback {
  constructor(private readonly api: ApiClient) {}

  /** Whether the session can be rated: then "ELIGIBLE" is in its `status`. */
  fetchStatus(kind: ConversationType, sessionId: number): Promise<FeedbackStatus> {
    return this.api.get(pathOf(kind, sessionId), FeedbackStatus)
  }

  /** The marketplace takes one rating for each session. */
  async submitSessionReview(kind: ConversationType, sessionId: number, rating: number, review: string) {
    await this.api.post(pathOf(kind, sessionId), new SessionReview({ rating, review }))
  }

  /** Those that can still be rated, the newest first. */
  fetchSessionsAwaitingFeedback(): Promise<readonly ListingSession[]> {
    return this.api.get(path`0.0.1/users/me/listing-sessions`, ListingSessionsPage, {
      query: { sort: '-date', 'page[size]': 1000, 'page[number]': 1, 'feedback[status]': '-RATED|-REVIEWED,ELIGIBLE' },
    })
  }
}

const pathOf = (kind: ConversationType, sessionId: number) =>
  kind === 'chat' ? path`0.0.1/chats/${sessionId}/feedback` : path`0.0.1/calls/${sessionId}/feedback`

export const sessionFeedback = new Token<SessionFeedback>('SessionFeedback')
