import info from '@material-symbols/svg-400/rounded/info.svg?raw'
import paid from '@material-symbols/svg-400/rounded/paid.svg?raw'
import type { CSSProperties } from 'react'
import { usePage } from '#core/navigation/index.ts'
import type { Discount, Fee, Fees } from '#data/models/funds.ts'
import { Button } from '#ui/controls/button.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { IconButton } from '#ui/controls/icon-button.tsx'
import { ProgressRing } from '#ui/controls/progress-ring.tsx'
import { openSheet } from '#ui/dialogs/index.ts'
import { bringIntoSight } from '#ui/layout/bring-into-sight.ts'
import { dollars } from './dollars.ts'
import style from './fees.module.css'
import { tierLook } from './tier-look.ts'

/** A fee of a session that is over. */
export const FeeRow = ({ fee }: { fee: Fee }) => (
  <div className={style.row}>
    <span className={style.mark}>
      <Icon svg={paid} />
    </span>
    {fee.name}
    <FeeInfoButton fee={fee} />
    <span className={style.amount}>{dollars(fee.amount)}</span>
  </div>
)

/** Fees that are lower for this customer, and why. One that isn't stands among them as it is. */
export const DiscountedFeeList = ({ fees }: { fees: readonly Fee[] }) =>
  fees.map((fee) =>
    fee.discount ? (
      <DiscountedFeeRow key={fee.name} fee={fee} discount={fee.discount} />
    ) : (
      <FeeRow key={fee.name} fee={fee} />
    ),
  )

function DiscountedFeeRow({ fee, discount }: { fee: Fee; discount: Discount }) {
  const { originalAmount, reason, displayText } = discount
  const { icon, color, onColor } = tierLook(reason)
  return (
    <div className={style.discounted}>
      {displayText && (
        <p className={style.band} style={{ '--tier': color, color: onColor } as CSSProperties}>
          {displayText}
        </p>
      )}
      {fee.amount < (originalAmount ?? 0) && (
        <div className={style.row}>
          {icon && (
            <span style={{ color }}>
              <Icon svg={icon} />
            </span>
          )}
          <s>{`${fee.name}:${dollars(originalAmount!)}`}</s>
          {dollars(fee.amount)}
          <FeeInfoButton fee={fee} />
        </div>
      )}
    </div>
  )
}

interface TotalProps {
  fees: Fees
  total: number
  /** Without it only the fee is told. */
  showTotal?: boolean
  /** The total is being asked for. */
  isLoading?: boolean
}

/** What a conversation, or adding funds, costs. */
export function TotalChargedView({ fees: { charges, legal }, total, showTotal = true, isLoading = false }: TotalProps) {
  const [fee] = charges
  return (
    <div className={style.total}>
      {showTotal && (
        <div className={style.row}>
          Total charged amount:
          <span className={style.amount}>{isLoading ? <ProgressRing size={16} /> : dollars(total)}</span>
        </div>
      )}
      {fee && (
        <div className={style.row}>
          {`${legal ?? fee.name}: ${dollars(fee.amount)}`}
          <FeeInfoButton fee={fee} />
        </div>
      )}
    </div>
  )
}

export const FeeWarningLine = ({ children }: { children: string }) => (
  <p ref={bringIntoSight} className={style.warning}>
    <Icon svg={info} size={12} />
    {children}
  </p>
)

export function FeeInfoButton({ fee }: { fee: Fee }) {
  const page = usePage()
  const explain = () =>
    void openSheet(page, (close) => (
      <div className={style.info}>
        <h2>Fees Applied</h2>
        <p>{`${fee.name}: ${dollars(fee.amount)}`}</p>
        <p>{fee.description}</p>
        <Button onClick={() => close()}>Ok</Button>
      </div>
    ))
  return (
    <IconButton className={style.explain} icon={info} size={16} label={`About the ${fee.name}`} onClick={explain} />
  )
}
