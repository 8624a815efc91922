import add from '@material-symbols/svg-400/rounded/add.svg?raw'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useNavigation } from '#core/navigation/index.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import type { UserAccount } from '#data/models/account.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import { dollars } from '#ui/money/dollars.ts'
import { tierLook } from '#ui/money/tier-look.ts'
import { useWhenOnline } from '#ui/notices/index.ts'
import style from './home-header.module.css'
import { useHome } from './use-home.ts'

/** Who the customer is to Vixo, and what they have. */
export const HomeHeader = () => (
  <section className={style.header} aria-label="My Vixo">
    <Standing />
    <CustomerBalance />
  </section>
)

function Standing() {
  const navigation = useNavigation()
  const whenOnline = useWhenOnline()
  const home = useHome()
  const standing = useScreenState(home, ({ standing }) => standing)
  const name = useScreenState(services.get(storedUser), nameOf)
  if (!standing) return <span className={style.placeholder} />

  if (standing === 'none') {
    if (name) return <p className={style.name}>{name}</p>
    return <InlineButton onClick={() => void navigation.pushNamedRoute('updateAccount')}>Add Your Name</InlineButton>
  }
  const { icon, color } = tierLook(standing.tier)
  const openRewards = () => {
    home.add({ type: 'rewardsTapped' })
    void navigation.pushNamedRoute('rewards')
  }
  return (
    <button type="button" className={style.tier} onClick={() => whenOnline(openRewards)}>
      {icon && (
        <span style={{ color }}>
          <Icon svg={icon} size={24} />
        </span>
      )}
      <span className={style.label}>{standing.tier.toUpperCase()}:</span> {standing.points} pts
    </button>
  )
}

function nameOf(customer: UserAccount | null) {
  const { firstName, lastName, username } = customer ?? {}
  return (firstName && lastName ? `${firstName} ${lastName}`.trim() : username) || null
}

function CustomerBalance() {
  const whenOnline = useWhenOnline()
  const home = useHome()
  const balance = useScreenState(services.get(customerBalance))
  const hasFailed = useScreenState(home, ({ hasBalanceFailed }) => hasBalanceFailed)
  const isBusy = useScreenState(home, ({ isLookingForFunds }) => isLookingForFunds)

  if (!balance && hasFailed) {
    return (
      <p role="alert" className={style.balance}>
        Balance: <InlineButton onClick={() => home.add({ type: 'retryBalance' })}>Try Again</InlineButton>
      </p>
    )
  }
  return (
    <button
      type="button"
      className={style.balance}
      aria-busy={isBusy}
      onClick={() => whenOnline(() => home.add({ type: 'addFundsTapped' }))}
    >
      Balance:
      {balance ? <b>{dollars(balance.monetary ?? 0)}</b> : <span className={style.amountPlaceholder} />}
      <span className={style.add}>
        <Icon svg={add} size={30} />
      </span>
    </button>
  )
}
