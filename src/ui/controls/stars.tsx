import star from '@material-symbols/svg-400/rounded/star.svg?raw'
import starFilled from '@material-symbols/svg-400/rounded/star-fill.svg?raw'
import { useId, useRef } from 'react'
import { reactionTime } from '#core/navigation/index.ts'
import { Icon } from './icon.tsx'
import style from './stars.module.css'

interface ViewProps {
  /** How many stars are filled, the last one in part. */
  rating: number
  /** How many there are. */
  count?: number
  size?: number
  /** For screen readers, where no text beside the stars tells the rating. */
  label?: string
}

/** Below zero there is nothing to draw, and a width that CSS ignores: all stars would be filled. */
const upTo = (most: number, value: number) => Math.max(0, Math.min(value, most))

/** Stars to read: from none to five, whatever the rating says. */
export function StarView({ rating, count = 5, size = 16, label }: ViewProps) {
  // In one piece: profiles would open noticeably later with an element and a parser's run for each star.
  const stars = { dangerouslySetInnerHTML: { __html: starFilled.repeat(upTo(5, count)) } }
  return (
    <span
      className={style.view}
      style={{ fontSize: size }}
      {...(label ? { role: 'img', 'aria-label': label } : { 'aria-hidden': true })}
    >
      {rating < count && <span className={style.empty} {...stars} />}
      <span className={style.filled} style={{ inlineSize: `${(100 * upTo(count, rating)) / count}%` }} {...stars} />
    </span>
  )
}

interface RowProps {
  rating: number
  onRate(rating: number): void
  label?: string
}

/** Five stars to tap. A tap on the last filled one takes it away, but not the second tap of those that have filled it. */
export function StarRow({ rating, onRate, label = 'Rating' }: RowProps) {
  const name = useId()
  const ratedAt = useRef(Number.NEGATIVE_INFINITY)
  return (
    <div className={style.row} role="radiogroup" aria-label={label}>
      {[1, 2, 3, 4, 5].map((value) => (
        <label key={value} className={style.star} data-filled={value <= rating}>
          <input
            type="radio"
            name={name}
            aria-label={`${value} of 5`}
            checked={value === rating}
            onChange={({ timeStamp }) => {
              ratedAt.current = timeStamp
              onRate(value)
            }}
            onClick={({ timeStamp }) => {
              if (value === rating && timeStamp - ratedAt.current > reactionTime) onRate(value - 1)
            }}
          />
          <Icon svg={value <= rating ? starFilled : star} size={40} />
        </label>
      ))}
    </div>
  )
}
