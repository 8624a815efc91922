import { type Clock, Listeners } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, path } from '#core/network/index.ts'
import { Once } from '#core/network/once.ts'
import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'
import {
  FeedbackStatus,
  type ListingSession,
  ListingSessionsPage,
  SessionReview,
} from '#data/models/session-feedback.ts'

/** How customers rate their conversations. */
export class SessionFeedback {
  readonly #ratings: Once<number>
  readonly #changes = new Listeners()
  /** Hears when a session has been rated: lists that were asked for before may still hold it. */
  readonly listen = this.#changes.listen

  constructor(
    private readonly api: ApiClient,
    clock: Clock,
  ) {
    this.#ratings = new Once(clock)
  }

  /** Whether the session can be rated: then "ELIGIBLE" is in its `status`. */
  fetchStatus(kind: ConversationType, sessionId: number): Promise<FeedbackStatus> {
    return this.api.get(pathOf(kind, sessionId), FeedbackStatus)
  }

  /** The stars that the marketplace has of it. */
  async fetchRating(kind: ConversationType, sessionId: number): Promise<number | undefined> {
    const { status, rating } = await this.fetchStatus(kind, sessionId)
    return status.includes('ELIGIBLE') ? undefined : (rating ?? undefined)
  }

  /** The marketplace takes one rating for each session. Answers with its stars: an earlier try may have arrived. */
  async submitSessionReview(
    kind: ConversationType,
    sessionId: number,
    rating: number,
    review: string,
  ): Promise<number> {
    const address = pathOf(kind, sessionId)
    const { api } = this
    const stars = await this.#ratings.make(address, {
      async send(before) {
        // Otherwise it has arrived after all, from a page that was loaded anew meanwhile.
        if (before !== rating) await api.post(address, new SessionReview({ rating, review }))
        return rating
      },
      find: () => this.fetchRating(kind, sessionId),
    })
    this.#changes.tell()
    return stars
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
