import star from '@material-symbols/svg-400/rounded/star-fill.svg?raw'
import { Icon } from '#ui/controls/icon.tsx'
import { countText } from './card-texts.ts'
import style from './listing-rating-summary.module.css'

interface Props {
  averageRating: number | null
  reviewCount: number | null
}

/** How customers rate an advisor, in one line. */
export const ListingRatingSummary = ({ averageRating, reviewCount }: Props) =>
  reviewCount ? (
    <span className={style.rating}>
      <Icon svg={star} size={16} />
      {(averageRating ?? 0).toFixed(1)} ({countText(reviewCount)})
    </span>
  ) : (
    <span className={style.none}>No Feedback (0)</span>
  )
