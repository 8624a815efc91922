import type { Review } from '#data/models/listing-reviews.ts'
import { StarView } from '#ui/controls/stars.tsx'
import { ExpandableText } from '#ui/motion/expandable-text.tsx'
import style from './review-item.module.css'

interface Props {
  review: Review
  /** Shows the first lines of a long comment, and the rest at a tap. */
  isExpandable?: boolean
  onExpandedChange?(isExpanded: boolean): void
}

export function ReviewItem({ review, isExpandable, onExpandedChange }: Props) {
  const { rating, ratedByUserName, feedbackDate, type, comment } = review
  return (
    <article className={style.review}>
      {!!rating && <StarView rating={rating} count={rating} size={22} label={`${rating} of 5 stars`} />}
      <p className={style.source}>
        <b>{ratedByUserName}</b> <span>{feedbackDate?.slice(0, 10)}</span>{' '}
        <span>-{(type === 'TwoPartyCall' ? 'Call' : (type ?? '')).toUpperCase()}</span>
      </p>
      <div className={style.comment}>
        {isExpandable ? (
          <ExpandableText
            text={comment ?? ''}
            isLink
            moreLabel="Read More"
            lessLabel="Read Less"
            onExpandedChange={onExpandedChange}
          />
        ) : (
          <p>{comment}</p>
        )}
      </div>
    </article>
  )
}
