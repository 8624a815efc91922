import enough from '@material-symbols/svg-400/rounded/check_circle.svg?raw'
import low from '@material-symbols/svg-400/rounded/error.svg?raw'
import wallet from '@material-symbols/svg-400/rounded/wallet.svg?raw'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import { Button } from '#ui/controls/button.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import { dollars } from '#ui/money/dollars.ts'
import style from './balance-card.module.css'

interface Props {
  /** The marketplace couldn't be asked. What it said before still counts. */
  hasFailed: boolean
  onRetry(): void
  onAddFunds(): void
}

export function BalanceCard({ hasFailed, onRetry, onAddFunds }: Props) {
  const amount = useScreenState(services.get(customerBalance), (balance) => balance?.monetary ?? null)
  return (
    <section className={style.card} aria-label="My Balance">
      <Icon svg={wallet} />
      <div className={style.text}>
        <h3 className={style.label}>My Balance</h3>
        {amount !== null ? (
          <Amount amount={amount} />
        ) : hasFailed ? (
          <p role="alert" className={style.failure}>
            Not available. <InlineButton onClick={onRetry}>Try Again</InlineButton>
          </p>
        ) : (
          <span className={style.placeholder} />
        )}
      </div>
      <Button kind="text" onClick={onAddFunds}>
        Add funds
      </Button>
    </section>
  )
}

function Amount({ amount }: { amount: number }) {
  // Cents are what the customer reads.
  const isLow = Math.round(amount * 100) <= 199
  return (
    <p className={style.amount} data-low={isLow}>
      <span role="img" aria-label={isLow ? 'Low balance' : undefined} aria-hidden={!isLow}>
        <Icon svg={isLow ? low : enough} size={18} />
      </span>
      {dollars(amount)}
    </p>
  )
}
