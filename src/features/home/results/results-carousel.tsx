import call from '@material-symbols/svg-400/rounded/call.svg?raw'
import chat from '@material-symbols/svg-400/rounded/chat_bubble.svg?raw'
import { useRef, useState } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { useController, usePage } from '#core/navigation/index.ts'
import { phone } from '#core/platform/index.ts'
import { ChatSource, webTrackOf } from '#data/models/chat-source.ts'
import type { Listing } from '#data/models/listing.ts'
import {
  AvailabilityActionButton,
  listingCarouselController,
  loadAdvisorSheet,
  useCardActions,
} from '#features/advisors/index.ts'
import { useAfterFirstPaint } from '#ui/after-first-paint.ts'
import { PageDots } from '#ui/controls/page-dots.tsx'
import { Carousel } from '#ui/motion/carousel.tsx'
import { useWhenOnline } from '#ui/notices/index.ts'
import { EndPage } from './end-page.tsx'
import { MatchCard, type VideoStep } from './match-card.tsx'
import style from './results-carousel.module.css'
import type { ResultsController } from './results-controller.ts'

const source = 'advisor_list'
const callWebtrackId = phone.name === 'android' ? '178' : '177'

export interface ResultsProps {
  controller: ResultsController
  title: string
}

export function ResultsCarousel({ controller, title }: ResultsProps) {
  const page = usePage()
  const whenOnline = useWhenOnline()
  const reporter = useController(listingCarouselController, { page: 1, pageSize: 3, source })
  const state = useScreenState(controller)
  const { advisors, offerTitle, selectedCarouselIndex: index, filterParams } = state
  const { filteredBy, sortedBy } = filterParams
  const focused = advisors[index]
  /** How far the customer has come with the video in the middle. */
  const video = useRef<VideoStep>(undefined)
  const [isSheetOpen, setSheetOpen] = useState(false)

  const actions = useCardActions(reporter, {
    source,
    chatSource: 'bestMatch',
    callWebtrackId,
    sortedBy,
    describe: (listing) => ({
      listing,
      position: index,
      source: title,
      // In reports pages count from 1.
      currentPage: state.page + 1,
      categoryId: 0,
      impressionKey: 'index',
      filterParams,
    }),
    toggleFavorite: () => {},
  })
  useAfterFirstPaint(loadAdvisorSheet)
  const open = (listing: Listing, atReviews: boolean) =>
    whenOnline(async () => {
      if (isSheetOpen) return
      setSheetOpen(true)
      controller.add({ type: 'listingViewed', atReviews })
      const chatWebtrackId = webTrackOf(ChatSource.of('bestMatch'), phone.name)
      try {
        const openAdvisorSheet = await loadAdvisorSheet()
        await openAdvisorSheet(page, { listing, opensAtReviews: atReviews, sortedBy, callWebtrackId, chatWebtrackId })
      } finally {
        setSheetOpen(false)
      }
    })
  const turnTo = (next: number) => {
    controller.add({ type: 'carouselPageChanged', index: next, leavesVideo: video.current === 'begun' })
    video.current = undefined
  }

  return (
    <div className={style.results}>
      <PageDots count={advisors.length + 1} current={index} />
      <Carousel label="Your matches" page={index} onPage={turnTo} pageWidth="80%">
        {advisors.map((listing, place) => (
          <MatchCard
            key={listing.id}
            listing={listing}
            offerTitle={offerTitle}
            isGreen={place % 2 === 0}
            isFocused={place === index}
            isCovered={isSheetOpen}
            onOpen={(atReviews) => open(listing, atReviews)}
            onVideo={(step) => {
              if (video.current !== 'watched') video.current = step
              if (step === 'watched') controller.add({ type: 'videoWatched' })
            }}
          />
        ))}
        <EndPage key="end" controller={controller} />
      </Carousel>
      <div className={style.buttons}>
        {focused && filteredBy !== 'chat' && (
          <AvailabilityActionButton
            availability={focused.availability?.call}
            icon={call}
            name="CallButton"
            label="Call"
            onTap={() => actions.converse(focused, 'call')}
          />
        )}
        {focused && filteredBy !== 'call' && (
          <AvailabilityActionButton
            availability={focused.availability?.chat}
            icon={chat}
            name="ChatButton"
            label="Chat"
            onTap={() => actions.converse(focused, 'chat')}
          />
        )}
      </div>
    </div>
  )
}
