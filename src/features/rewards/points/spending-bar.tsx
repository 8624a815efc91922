import type { CSSProperties } from 'react'
import type { RewardsProgress } from '#data/models/points-and-rewards.ts'
import style from './spending-bar.module.css'

/** How much the customer has spent, and the points that the next steps bring. The steps are as far from each other. */
export function SpendingBar({ progress: { progress, checkPointList } }: { progress: RewardsProgress }) {
  const count = checkPointList.length
  const marks = [
    { place: 0, amount: '', points: 'start', isReached: progress > 0 },
    ...checkPointList.map(({ amount, points }, index) => ({
      place: (index + 1) / count,
      amount: `$${amount}`,
      points: String(points),
      isReached: progress >= (index + 1) / count,
    })),
  ]
  return (
    <div
      className={style.bar}
      role="img"
      aria-label={`Spending progress: ${Math.round(progress * 100)} %`}
      style={{ '--progress': Math.min(Math.max(progress, 0), 1) } as CSSProperties}
    >
      {marks.map(({ place, amount, points, isReached }) => (
        <span key={place} className={style.mark} data-reached={isReached} style={{ '--place': place } as CSSProperties}>
          <span>{amount}</span>
          <i />
          <span>{points}</span>
        </span>
      ))}
    </div>
  )
}
