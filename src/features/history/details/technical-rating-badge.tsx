import thumbDown from '@material-symbols/svg-400/rounded/thumb_down-fill.svg?raw'
import thumbUp from '@material-symbols/svg-400/rounded/thumb_up-fill.svg?raw'
import { Icon } from '#ui/controls/icon.tsx'
import style from './technical-rating-badge.module.css'

/** Whether a conversation has worked, in the customer's own opinion: 1 if not. */
export const TechnicalRatingBadge = ({ rating }: { rating: number }) => (
  <span
    className={rating === 1 ? style.bad : style.good}
    role="img"
    aria-label={rating === 1 ? 'You had an issue' : 'All good'}
  >
    <Icon svg={rating === 1 ? thumbDown : thumbUp} />
  </span>
)
