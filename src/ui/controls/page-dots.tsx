import style from './page-dots.module.css'

interface Props {
  count: number
  /** The page in sight, from 0. */
  current: number
  /** Makes the dots buttons that lead to their pages. */
  onSelect?(page: number): void
  /** The current dot is a longer one instead of a filled one. */
  isStretched?: boolean
}

/** One dot for each page of a carousel. */
export function PageDots({ count, current, onSelect, isStretched }: Props) {
  const pages = Array.from({ length: count }, (_, i) => i)
  const name = (page: number) => `Page ${page + 1} of ${count}`
  if (onSelect)
    return (
      <div className={style.dots} data-stretched={isStretched}>
        {pages.map((page) => (
          <button
            key={page}
            type="button"
            className={style.dot}
            aria-label={name(page)}
            aria-current={page === current}
            onClick={() => onSelect(page)}
          />
        ))}
      </div>
    )
  return (
    <div className={style.dots} data-stretched={isStretched} role="img" aria-label={name(current)}>
      {pages.map((page) => (
        <span key={page} className={style.dot} aria-current={page === current} />
      ))}
    </div>
  )
}
