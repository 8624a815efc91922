import { latest, OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { ApiError } from '#core/network/index.ts'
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
  readonly listingFound?: OneShot<Listing>
  /** Something that the customer wanted didn't happen. */
  readonly failure?: OneShot<unknown>
}

/** The lines that the customer waits in. */
export class ArrangedConversationsController extends ScreenController<
  ArrangedConversationsEvent,
  ArrangedConversationsState
> {
  constructor(requests: ConversationRequestRepository, listings: Listings) {
    super({ conversations: null, isLoading: true, hasFailed: false })
    /** A list that is under way may still hold them. */
    const left = new Set<number>()
    this.handle({
      load: latest(async (_, emit) => {
        emit.with({ isLoading: true })
        try {
          const all = await requests.fetchArrangedConversations()
          const conversations = all.filter(({ id }) => !left.has(id))
          emit.with({ conversations, isLoading: false, hasFailed: false })
        } catch (error) {
          emit.with({ isLoading: false, hasFailed: true })
          if (!(error instanceof ApiError)) throw error
        }
      }),
      leave: async ({ id }, emit) => {
        try {
          await requests.cancelConversationRequest(id)
          left.add(id)
          emit.with({ conversations: this.state.conversations?.filter((each) => each.id !== id) })
        } catch (error) {
          emit.with({ failure: new OneShot(error) })
        }
      },
      openListing: whenIdle(async ({ listingId }, emit) => {
        try {
          const profile = await listings.fetchAdvisorProfile(listingId)
          emit.with({ listingFound: new OneShot(profile.toAdvisorListing()) })
        } catch (error) {
          emit.with({ failure: new OneShot(error) })
        }
      }),
    })
    this.add({ type: 'load' })
  }
}

export const arrangedConversationsController = new Token<ArrangedConversationsController>(
  'ArrangedConversationsController',
)
