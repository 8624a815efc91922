import type { Data } from '#data/models/listing.ts'
import { LikeButton } from '#ui/controls/like-button.tsx'
import { StarView } from '#ui/controls/stars.tsx'
import { AdvisorAvatar } from '../cards/advisor-avatar.tsx'
import { countText, decimalText } from '../cards/card-texts.ts'
import style from './profile-header-card.module.css'

interface Props {
  profile: Data
  isLoaded: boolean
  /** Visitors have no favorites. */
  showLikeButton: boolean
  onFavoriteToggle(): void
  onReviewCountTap(): void
  onPlayIntroVideo(): void
}

export const ProfileHeaderCard = ({
  profile,
  isLoaded,
  showLikeButton,
  onFavoriteToggle,
  onReviewCountTap,
  onPlayIntroVideo,
}: Props) => {
  const { advisor, profilePictureUrl, introVideoUrl, isFavorite, starRating, reviewCount, readingsCount } = profile
  const since = advisor?.dateOfJoin?.slice(0, 4)
  return (
    <section className={style.card}>
      {showLikeButton && (
        <div className={style.heart}>
          <LikeButton isLiked={isFavorite} onToggle={onFavoriteToggle} />
        </div>
      )}
      <AdvisorAvatar
        pictureUrl={profilePictureUrl}
        diameter={148}
        onPlay={introVideoUrl ? onPlayIntroVideo : undefined}
      />
      <h2 className={style.name}>{advisor?.name || '-'}</h2>
      <StarRatingRow rating={starRating} count={reviewCount} onCountTap={onReviewCountTap} />
      <p className={style.readings}>
        {(isLoaded || (readingsCount > 0 && since)) && `${countText(readingsCount)} readings since ${since ?? ''}`}
      </p>
    </section>
  )
}

interface RatingProps {
  rating: number
  count: number
  onCountTap(): void
}

function StarRatingRow({ rating, count, onCountTap }: RatingProps) {
  if (count === 0) return <p className={style.unrated}>No Feedback (0)</p>
  const stars = Math.ceil(rating)
  return (
    <p className={style.rating}>
      {decimalText(rating)}
      <StarView rating={stars} count={stars} />
      <button type="button" aria-label={`${countText(count)} reviews`} onClick={onCountTap}>
        ({countText(count)})
      </button>
    </p>
  )
}
