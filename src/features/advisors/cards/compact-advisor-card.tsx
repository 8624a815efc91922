import { memo } from 'react'
import { LikeButton } from '#ui/controls/like-button.tsx'
import { Ribbon } from '#ui/controls/ribbon.tsx'
import { AdvisorAvatar } from './advisor-avatar.tsx'
import { type CardProps, ConversationButtons } from './advisor-listing-card.tsx'
import { capitaliseName, priceText } from './card-texts.ts'
import style from './compact-advisor-card.module.css'
import { useSeen } from './use-seen.ts'

/** An advisor in the row of the customer's favorites. */
export const CompactAdvisorCard = memo(({ listing, actions, offerText }: CardProps) => {
  const { advisor, pricePerMinute } = listing
  const price = pricePerMinute === null ? null : priceText(pricePerMinute)
  return (
    <article ref={useSeen(listing, actions)} className={style.card}>
      <div className={style.heart}>
        <LikeButton isLiked={listing.isFavorite} onToggle={() => actions.toggleFavorite(listing)} />
      </div>
      <AdvisorAvatar
        pictureUrl={listing.profilePictureUrl}
        diameter={80}
        onPlay={listing.introVideo ? () => actions.playVideo(listing) : undefined}
      />
      <h3 className={style.name}>
        <button type="button" onClick={() => actions.open(listing)}>
          {capitaliseName(advisor?.name) || 'Advisor'}
        </button>
      </h3>
      {offerText && <Ribbon>{offerText}</Ribbon>}
      {price && <p className={style.price}>{offerText ? <s>{price}</s> : price}</p>}
      <div className={style.buttons}>
        <ConversationButtons listing={listing} actions={actions} />
      </div>
    </article>
  )
})
