import call from '@material-symbols/svg-400/rounded/call.svg?raw'
import chat from '@material-symbols/svg-400/rounded/chat_bubble.svg?raw'
import { memo } from 'react'
import { AdvisorStatus } from '#data/models/advisor-status.ts'
import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'
import type { Listing } from '#data/models/listing.ts'
import type { Discounts } from '#data/models/remote-content.ts'
import { LikeButton } from '#ui/controls/like-button.tsx'
import { AdvisorAvatar } from './advisor-avatar.tsx'
import style from './advisor-listing-card.module.css'
import { AvailabilityActionButton } from './availability-action-button.tsx'
import { capitaliseName, countText, priceOf } from './card-texts.ts'
import { ListingRatingSummary } from './listing-rating-summary.tsx'
import { Price } from './price.tsx'
import { useSeen } from './use-seen.ts'

/** What the taps on a screen's cards do. The same object serves them all, and stays: see `useCardActions`. */
export interface CardActions {
  open(listing: Listing): void
  /** A tap on the chat or the call button, whatever it leads to now. */
  converse(listing: Listing, kind: ConversationType): void
  toggleFavorite(listing: Listing): void
  playVideo(listing: Listing): void
  /** More of the card is in sight, or less: `part` goes from 0 to 1. */
  see?(listing: Listing, part: number): void
}

export interface CardProps {
  listing: Listing
  actions: CardActions
  /** An offer that counts with many advisors, or nothing. */
  offerTitle: string
}

interface Props extends CardProps {
  /** Visitors have no favorites. */
  showLikeButton: boolean
  promotion?: Discounts | null
  /** In a row that scrolls sideways. */
  isInCarousel?: boolean
}

/** An advisor among others. It is drawn again only when one of its own values changes. */
export const AdvisorListingCard = memo(
  ({ listing, actions, offerTitle, showLikeButton, promotion, isInCarousel }: Props) => {
    const { advisor, status, lifetimeTransactionCount } = listing
    // A row has a title of its own; a list has that of its page.
    const Name = isInCarousel ? 'h3' : 'h2'
    return (
      <article ref={useSeen(listing, actions)} className={style.card} data-carousel={isInCarousel}>
        <div className={style.top}>
          <AdvisorAvatar
            pictureUrl={listing.picture}
            diameter={100}
            status={status}
            onPlay={listing.introVideo ? () => actions.playVideo(listing) : undefined}
          />
          <div className={style.about}>
            <div className={style.head}>
              <div className={style.who}>
                {status && <p className={style.status}>{AdvisorStatus.of(status).text.toUpperCase()}</p>}
                <Name className={style.name}>
                  <button type="button" onClick={() => actions.open(listing)}>
                    <span>{capitaliseName(advisor?.name) || 'Advisor'}</span>
                  </button>
                </Name>
                <p className={style.small}>{countText(lifetimeTransactionCount)} readings</p>
              </div>
              {showLikeButton && (
                <LikeButton isLiked={listing.isFavorite} onToggle={() => actions.toggleFavorite(listing)} />
              )}
            </div>
            <ListingRatingSummary averageRating={listing.averageRating} reviewCount={listing.reviewCount} />
            <div className={style.description}>
              <p>{listing.title ?? (listing.tags?.join(' • ') || '-')}</p>
            </div>
          </div>
        </div>
        <div className={style.bottom}>
          <div className={style.money} data-small={!!offerTitle}>
            <Price {...priceOf(listing, offerTitle, promotion)} />
          </div>
          <ConversationButtons listing={listing} actions={actions} />
        </div>
      </article>
    )
  },
)

export const ConversationButtons = ({ listing, actions }: Pick<CardProps, 'listing' | 'actions'>) => (
  <div className={style.buttons}>
    <AvailabilityActionButton
      availability={listing.availability?.call}
      icon={call}
      name="CallButton"
      onTap={() => actions.converse(listing, 'call')}
    />
    <AvailabilityActionButton
      availability={listing.availability?.chat}
      icon={chat}
      name="ChatButton"
      onTap={() => actions.converse(listing, 'chat')}
    />
  </div>
)
