import type { CSSProperties } from 'react'
import awakenConfetti from '#assets/pictures/tiers/awaken-confetti.svg'
import clarityConfetti from '#assets/pictures/tiers/clarity-confetti.svg'
import discoverConfetti from '#assets/pictures/tiers/discover-confetti.svg'
import transcendConfetti from '#assets/pictures/tiers/transcend-confetti.svg'
import { formatDateTime } from '#core/values/format-date-time.ts'
import { DateTime } from '#core/values/index.ts'
import type { RewardsProgress } from '#data/models/points-and-rewards.ts'
import { tierLook } from '#ui/money/tier-look.ts'
import style from './membership-card.module.css'
import type { Membership } from './rewards-controller.ts'
import { SpendingBar } from './spending-bar.tsx'
import { TierTitle, tierPictures } from './tier-title.tsx'

const confetti: Readonly<Record<string, string>> = {
  discover: discoverConfetti,
  awaken: awakenConfetti,
  clarity: clarityConfetti,
  transcend: transcendConfetti,
}

/** How far the customer has come. */
export function MembershipCard({ membership, progress }: { membership: Membership; progress: RewardsProgress }) {
  const { availablePoints, pointsExpiration, tier, isConfetti } = membership
  const { color } = tierLook(tier)
  const picture = (isConfetti ? confetti : tierPictures)[tier]
  return (
    <div className={style.frame} style={{ '--tier': color } as CSSProperties}>
      <section className={style.card} aria-label="Your points">
        <p className={style.points}>{availablePoints}</p>
        <p className={style.caption}>AVAILABLE POINTS</p>
        <p className={style.expiration}>Redeem by {dateText(pointsExpiration)}</p>
        <div className={style.progress}>
          <SpendingBar progress={progress} />
        </div>
        {picture && <img src={picture} alt="" width={56} height={56} />}
        <TierTitle tier={tier} />
        {isConfetti && <p className={style.congratulation}>Congrats! You have moved up in tier!</p>}
      </section>
    </div>
  )
}

function dateText(text: string | null) {
  try {
    return formatDateTime(DateTime.fromJson(text), 'MM/dd/yyyy')
  } catch {
    return '-'
  }
}
