import type { Clock } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, Once, path } from '#core/network/index.ts'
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
  readonly #unsent = new Map<string, SessionReview>()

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
  async submitSessionReview(kind: ConversationType, sessionId: number, rating: number, review: string) {
    const address = pathOf(kind, sessionId)
    const wanted = new SessionReview({ rating, review })
    this.#unsent.set(address, wanted)
    const stars = await this.#ratings.make(address, {
      send: () => this.api.post(address, wanted).then(() => rating),
      find: () => this.fetchRating(kind, sessionId),
    })
    this.#unsent.delete(address)
    return stars
  }

  /** What the customer has wanted to send, and the marketplace doesn't have: nobody writes it twice. */
  unsentReview(kind: ConversationType, sessionId: number): SessionReview | undefined {
    return this.#unsent.get(pathOf(kind, sessionId))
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
