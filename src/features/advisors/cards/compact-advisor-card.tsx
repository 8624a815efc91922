import { memo } from 'react'
import { LikeButton } from '#ui/controls/like-button.tsx'
import { AdvisorAvatar } from './advisor-avatar.tsx'
import { type CardProps, ConversationButtons } from './advisor-listing-card.tsx'
import { capitaliseName, priceOf } from './card-texts.ts'
import style from './compact-advisor-card.module.css'
import { Price } from './price.tsx'
import { useSeen } from './use-seen.ts'

/** An advisor in the row of the customer's favorites. */
export const CompactAdvisorCard = memo(({ listing, actions, offerTitle }: CardProps) => (
  <article ref={useSeen(listing, actions)} className={style.card}>
    <div className={style.heart}>
      <LikeButton isLiked={listing.isFavorite} onToggle={() => actions.toggleFavorite(listing)} />
    </div>
    <AdvisorAvatar
      pictureUrl={listing.picture}
      diameter={80}
      onPlay={listing.introVideo ? () => actions.playVideo(listing) : undefined}
    />
    <h3 className={style.name}>
      <button type="button" onClick={() => actions.open(listing)}>
        {capitaliseName(listing.advisor?.name) || 'Advisor'}
      </button>
    </h3>
    <Price {...priceOf(listing, offerTitle)} />
    <div className={style.buttons}>
      <ConversationButtons listing={listing} actions={actions} />
    </div>
  </article>
))
