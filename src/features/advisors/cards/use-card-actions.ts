import { useLayoutEffect, useMemo, useRef } from 'react'
import { services } from '#core/locator/service-locator.ts'
import { useNavigation, usePage } from '#core/navigation/index.ts'
import { phone } from '#core/platform/index.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'
import { ChatSource, webTrackOf } from '#data/models/chat-source.ts'
import type { Listing } from '#data/models/listing.ts'
import type { ListingSort } from '#data/models/listing-filters.ts'
import { useWhenOnline } from '#ui/notices/index.ts'
import { storedFilters } from '../listings/stored-filters.ts'
import type { CardActions } from './advisor-listing-card.tsx'
import type { ListingCardContext } from './card-reports.ts'
import { startConversation } from './conversations.ts'
import type { ListingCarouselController } from './listing-carousel-controller.ts'
import { useIntroVideo } from './use-intro-video.ts'

interface CardSurroundings {
  /** Where the cards are, in reports about conversations, such as "advisor_list". */
  readonly source: string
  readonly chatSource: ChatSource
  /** By which the marketplace knows where a call came from. Few places have one. */
  readonly callWebtrackId?: string
  /** The same in reports about videos, with the row that the video is in. */
  readonly video?: { readonly screen: string; readonly source?: string | null }
  /** The card as it stands in its list now. */
  describe(listing: Listing): ListingCardContext
  /** In which order the advisors stand. Leave it out where they never stand in places that they have paid for. */
  readonly sortedBy?: ListingSort | null
  /** What a profile that is opened from here hears besides the advisor. */
  readonly profile?: {
    readonly keySortedBy?: ListingSort
    readonly keyCampaignGuid?: string
    readonly keyCallWebtrackId?: string
    readonly keyChatWebtrackId?: string
  }
  toggleFavorite(listing: Listing): void
  /** The least part of a card in sight that counts as seen: half of it, unless told otherwise. */
  readonly seenFrom?: number
  /** Other cards are on their way: none of these counts as seen, and afterwards all in sight do. */
  readonly isLoading?: boolean
  /** The customer is back from a profile or a conversation. */
  onReturn?(): void
}

/**
 * What the cards of a screen do when they are tapped, with all their reports. The answer stays the same object, whatever
 * `surroundings` say by now, so that no card is drawn again for it.
 */
export function useCardActions(reporter: ListingCarouselController, surroundings: CardSurroundings): CardActions {
  const { isLoading } = surroundings
  const navigation = useNavigation()
  const page = usePage()
  const whenOnline = useWhenOnline()
  const latest = useRef(surroundings)
  useLayoutEffect(() => {
    latest.current = surroundings
  })

  useIntroVideo(reporter)

  const actions = useMemo((): CardActions => {
    const comeBack = () => {
      if (page.isOpen) latest.current.onReturn?.()
    }
    const converse = (listing: Listing, kind: ConversationType) => {
      const { describe, source, chatSource, callWebtrackId = '', sortedBy } = latest.current
      const webtrackId = kind === 'chat' ? webTrackOf(ChatSource.of(chatSource), phone.name) : callWebtrackId
      const next = startConversation(navigation, { listing, kind, source, webtrackId, onDone: comeBack })
      if (!next) return
      if (sortedBy && services.get(storedFilters).isFeaturedSortOption(sortedBy))
        reporter.add({ type: 'featuredClick', listingId: listing.id, categoryId: listing.categoryId ?? 0 })
      reporter.add({ type: next === 'now' ? 'nowTapped' : 'arrangeTapped', kind, card: describe(listing) })
    }

    const open = async (listing: Listing) => {
      const { describe, profile } = latest.current
      reporter.add({ type: 'cardOpened', card: describe(listing) })
      await navigation.pushNamedRoute('advisorDetail', { extra: { keyListing: listing, ...profile } })
      comeBack()
    }

    /** A sign-in may have ended since the cards were drawn. */
    const toggleFavorite = async (listing: Listing) => {
      const isCustomer = await services.get(storedUser).hasStoredUser()
      if (isCustomer || (await navigation.pushNamedRoute('auth', { extra: { returnRoute: page.name } })))
        latest.current.toggleFavorite(listing)
    }

    return {
      open: (listing) => whenOnline(() => open(listing)),
      converse: (listing, kind) => whenOnline(() => converse(listing, kind)),
      toggleFavorite: (listing) => whenOnline(() => toggleFavorite(listing)),
      playVideo: (listing) => {
        const { video, source } = latest.current
        reporter.add({ type: 'playVideo', listing, ...(video ?? { screen: source }) })
      },
      see: (listing, part) => {
        const { describe, seenFrom = 0.5 } = latest.current
        if (part > 0 && part >= seenFrom) reporter.add({ type: 'impression', card: describe(listing) })
      },
    }
  }, [reporter, navigation, page, whenOnline])

  return useMemo(() => (isLoading ? { ...actions, see: undefined } : actions), [actions, isLoading])
}
