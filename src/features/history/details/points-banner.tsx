import { useNavigation } from '#core/navigation/index.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import { tierLook } from '#ui/money/tier-look.ts'
import style from './points-banner.module.css'
import type { TransactionDetailsState } from './transaction-details-controller.ts'

/** What the customer's conversations have earned so far. */
export function PointsBanner({
  points: { available, tier },
}: {
  points: NonNullable<TransactionDetailsState['points']>
}) {
  const navigation = useNavigation()
  const { icon, color } = tierLook(tier)
  return (
    <aside className={style.banner}>
      <span style={{ color }}>{icon && <Icon svg={icon} />}</span>
      <p>
        {`Vixo Rewards points earned! You have ${available} pts in your balance. `}
        <InlineButton className={style.link} onClick={() => void navigation.pushNamedRoute('rewards')}>
          See redeemable offers now!
        </InlineButton>
      </p>
    </aside>
  )
}
