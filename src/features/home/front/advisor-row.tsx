import type { ReactNode } from 'react'
import { AdvisorCardPlaceholder } from '#features/advisors/index.ts'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import { useCardMoves } from '#ui/lists/use-card-moves.ts'
import { ShimmerLoading } from '#ui/motion/shimmer-loading.tsx'
import style from './advisor-row.module.css'
import { useHome, useKeptPlace } from './use-home.ts'

interface Props {
  /** Tells the row from the others, and stands in reports. */
  name: string
  label: string
  count: number
  children: ReactNode
}

/** Cards side by side, to scroll through. */
export function AdvisorRow({ name, label, count, children }: Props) {
  const home = useHome()
  return (
    <section
      ref={useKeptPlace(name, 'scrollLeft')}
      className={style.cards}
      aria-label={label}
      onScroll={useCardMoves(count, () => home.add({ type: 'rowScrolled', source: name }))}
    >
      {children}
    </section>
  )
}

export const RowPlaceholder = () => (
  <ShimmerLoading isLoading>
    <div className={style.header}>
      <span className={style.bar} />
    </div>
    <div className={style.cards} data-still={true}>
      <AdvisorCardPlaceholder />
      <AdvisorCardPlaceholder />
    </div>
  </ShimmerLoading>
)

/** Stands in the place of the cards. */
export const FailedRow = ({ onRetry }: { onRetry(): void }) => (
  <div className={style.instead}>
    <RetryLine message="These advisors couldn’t be loaded." onRetry={onRetry} />
  </div>
)

/** The same where the last of them has left. */
export const EmptyRow = () => <p className={style.instead}>No advisor is free here right now.</p>

export const RowHeader = ({ picture, title }: { picture?: string; title: string }) => (
  <header className={style.header}>
    {picture && <img src={picture} alt="" />}
    <h2>{title}</h2>
  </header>
)
