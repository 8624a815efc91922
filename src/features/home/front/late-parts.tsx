import notifications from '@material-symbols/svg-400/rounded/notifications.svg?raw'
import { useEffect, useState } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useNavigation, usePage } from '#core/navigation/index.ts'
import { marketingCampaigns } from '#data/configuration.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { useAfterFirstPaint } from '#ui/after-first-paint.ts'
import { IconButton } from '#ui/controls/icon-button.tsx'
import { ShimmerLoading } from '#ui/motion/shimmer-loading.tsx'
import { isPlace } from './campaign-places.ts'
import style from './late-parts.module.css'
import { useHome } from './use-home.ts'

const loadCampaigns = () => import('./campaigns.tsx')
const loadStreak = () => import('./streak.tsx')
const loadMessages = () => import('#features/messages/index.ts')

/** The way to the notifications. It is there at once, and soon tells of unread ones. */
export function Bell() {
  const navigation = useNavigation()
  const page = usePage()
  const messages = useAfterFirstPaint(loadMessages)
  const home = useHome()
  const isVisitor = useScreenState(home, ({ isVisitor }) => isVisitor)
  const [isAsked, setIsAsked] = useState(false)

  useEffect(() => {
    void messages?.promptForPush(navigation, page).then(() => setIsAsked(true))
  }, [messages, navigation, page])

  const open = () => {
    home.add({ type: 'bellTapped' })
    if (isVisitor) navigation.navigateToRoute('account')
    else void navigation.pushNamedRoute('notificationsAndOffers')
  }
  // It may pop up news, which would vanish below the question.
  if (messages && isAsked) return <messages.NotificationBell onTap={open} />
  return <IconButton icon={notifications} size={30} label="Notifications" onClick={open} />
}

/**
 * The running campaigns. Their code comes after the first paint, and finds its place kept. Whether they have one is settled
 * as home opens: what stands below is never moved.
 */
export function Campaigns() {
  const navigation = useNavigation()
  const parts = useAfterFirstPaint(loadCampaigns)
  const discounts = useScreenState(useHome(), ({ discounts }) => discounts)
  const hasPaid = useScreenState(services.get(storedUser), (customer) => !!customer?.firstBilledMinuteDate)
  const [hasPlace] = useState(() => {
    // Only who has paid before gets any.
    const getsDiscounts = discounts ? discounts.length > 0 : hasPaid
    const { marketingCampaignList } = services.get(marketingCampaigns)
    return marketingCampaignList.some(({ discounts, destination }) =>
      discounts ? getsDiscounts : destination && isPlace(navigation, destination),
    )
  })
  if (!hasPlace) return null
  return (
    <div className={style.campaigns}>
      {parts && discounts ? <parts.CampaignCarousel /> : <div className={style.placeholder} />}
    </div>
  )
}

/** The same for the customer's streak, where one is counted. */
export function Streak() {
  const parts = useAfterFirstPaint(loadStreak)
  const home = useHome()
  const streak = useScreenState(home, ({ streak }) => streak)
  const hasFailed = useScreenState(home, ({ hasStreakFailed }) => hasStreakFailed)
  if (streak === null) return null
  return (
    <section className={style.streak} aria-label="Daily streak">
      {parts && (streak || hasFailed) ? (
        <parts.StreakCard streak={streak} />
      ) : (
        <ShimmerLoading isLoading>
          <div className={style.placeholder} />
        </ShimmerLoading>
      )}
    </section>
  )
}
