import { type Clock, latest, OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { failureOf, RequestTimeoutError, reportFault } from '#core/network/index.ts'
import { within } from '#core/timing/index.ts'
import type { Listing } from '#data/models/listing.ts'
import type { Listings } from '#features/advisors/index.ts'
import type { ArrangedConversation, ConversationRequestRepository } from './conversation-request-repository.ts'

type ArrangedConversationsEvent =
  { type: 'load' } | { type: 'leave'; id: number } | { type: 'openListing'; listingId: number }

interface ArrangedConversationsState {
  /** Null until they have been loaded. */
  readonly conversations: readonly ArrangedConversation[] | null
  readonly isLoading: boolean
  readonly hasFailed: boolean
  /** What the customer wants is under way. */
  readonly isActing: boolean
  readonly listingFound?: OneShot<Listing>
  /** The advisor couldn't be found. */
  readonly failure?: OneShot<unknown>
}

/** In ms. An advisor who is ready waits for two minutes: a look whose answer got lost must not hold up the next for long. */
const patience = 30_000

/** The lines that the customer waits in. */
export class ArrangedConversationsController extends ScreenController<
  ArrangedConversationsEvent,
  ArrangedConversationsState
> {
  /** `showFailure` tells that a place couldn't be left, also a customer who has left the page. */
  constructor(
    requests: ConversationRequestRepository,
    listings: Listings,
    clock: Clock,
    showFailure: (error: unknown) => void,
  ) {
    super({ conversations: null, isLoading: true, hasFailed: false, isActing: false })
    /** A list that is under way may still hold them. */
    const left = new Set<number>()
    this.handle({
      load: latest(async (_, emit) => {
        emit.with({ isLoading: true })
        try {
          const all = await within(patience, requests.fetchArrangedConversations(), clock)
          if (!all) throw new RequestTimeoutError()
          const conversations = all.filter(({ id }) => !left.has(id))
          emit.with({ conversations, isLoading: false, hasFailed: false })
        } catch (error) {
          emit.with({ isLoading: false, hasFailed: true })
          reportFault(error)
        }
      }),
      leave: async ({ id }, emit) => {
        emit.with({ isActing: true })
        try {
          await requests.cancelConversationRequest(id)
          left.add(id)
          emit.with({ conversations: this.state.conversations?.filter((each) => each.id !== id) })
        } catch (error) {
          showFailure(error)
          reportFault(error)
        }
        emit.with({ isActing: false })
        // The place may be gone all the same: the answer got lost, or the request was over before.
        if (!left.has(id)) this.add({ type: 'load' })
      },
      openListing: whenIdle(async ({ listingId }, emit) => {
        emit.with({ isActing: true })
        try {
          emit.with({ listingFound: new OneShot(await listings.fetchAdvisor(listingId)) })
        } catch (error) {
          emit.with({ failure: failureOf(error) })
        }
        emit.with({ isActing: false })
      }),
    })
    this.lifetime.onClose(requests.listen(() => this.add({ type: 'load' })))
  }
}

export const arrangedConversationsController = new Token<ArrangedConversationsController>(
  'ArrangedConversationsController',
)
