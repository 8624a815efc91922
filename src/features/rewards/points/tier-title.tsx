import awaken from '#assets/pictures/tiers/awaken.svg'
import clarity from '#assets/pictures/tiers/clarity.svg'
import discover from '#assets/pictures/tiers/discover.svg'
import transcend from '#assets/pictures/tiers/transcend.svg'
import type { LoyaltyTierKey } from '#data/models/loyalty.ts'
import { tierLook } from '#ui/money/tier-look.ts'
import style from './tier-title.module.css'

export const tierPictures: Readonly<Record<string, string>> = { discover, awaken, clarity, transcend }

/** A tier's name. Nobody gets into the highest one by asking. */
export function TierTitle({ tier }: { tier: LoyaltyTierKey }) {
  const { label, color } = tierLook(tier)
  if (!label) return null
  if (tier !== 'transcend') return <h2 className={style.title}>{label}</h2>
  return (
    <div className={style.invited}>
      <h2 className={style.title} style={{ color }}>
        {label}
      </h2>
      <p>INVITE ONLY</p>
    </div>
  )
}
