import { useEffect, useRef } from 'react'
import logo from '#assets/logo/horizontal.svg'
import { useIsInSight, useReactions, useRepeatedLook, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useNavigation, usePage } from '#core/navigation/index.ts'
import { phone } from '#core/platform/index.ts'
import { OfferBannerCard, WaivedFeeBanner, WithBanners } from '#features/advisors/index.ts'
import { showFailure } from '#ui/dialogs/index.ts'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { useNetworkNotices, useReconnection } from '#ui/notices/index.ts'
import { readAhead } from '#ui/read-ahead.ts'
import { RowPlaceholder } from './advisor-row.tsx'
import { FavoritesRow } from './favorites-row.tsx'
import { HomeHeader } from './home-header.tsx'
import style from './home-screen.module.css'
import { Bell, Campaigns, Streak } from './late-parts.tsx'
import { registerHome } from './register.ts'
import { TopicRows } from './topic-rows.tsx'
import { useHome, useKeptPlace } from './use-home.ts'

services.load(registerHome)
readAhead(logo)

const banners = ['offer'] as const

/** Where every customer arrives: what they have, what is on offer, and the advisors. */
export default function HomeScreen() {
  const navigation = useNavigation()
  const page = usePage('home')
  const home = useHome()
  useHomeInSight()
  useNetworkNotices()
  useReactions(home, ({ wayToFunds, failure }) => {
    wayToFunds?.take((way) => {
      if (way === 'addFunds') void navigation.pushNamedRoute(way, { extra: { source } })
      else void navigation.pushNamedRoute(way, { extra: { mode: 'add', source } })
    })
    failure?.take((error) => void showFailure(page, error))
  })

  return (
    <TopBarPage
      title={
        <h1>
          <img className={style.logo} src={logo} alt="Vixo" />
        </h1>
      }
      onBack={null}
      isCentered
      actions={<Bell />}
    >
      <WithBanners kinds={banners}>
        <HomeBody />
      </WithBanners>
    </TopBarPage>
  )
}

const source = 'home_screen'

function HomeBody() {
  const home = useHome()
  const keptPlace = useKeptPlace('home', 'scrollTop')
  const isReady = useScreenState(home, ({ isReady }) => isReady)
  const isVisitor = useScreenState(home, ({ isVisitor }) => isVisitor)
  const eligibility = useScreenState(home, ({ sessionFeeEligibility }) => sessionFeeEligibility)
  // What is above the advisors comes in one piece: later it would push them away from under a finger.
  if (!isReady) return <Placeholders />
  return (
    <div ref={keptPlace} className={style.body}>
      <WaivedFeeBanner
        eligibility={eligibility}
        onConnect={(segment) => home.add({ type: 'feeLineTapped', segment })}
      />
      <OfferBannerCard />
      {!isVisitor && <HomeHeader />}
      <Campaigns />
      {!isVisitor && <Streak />}
      <FavoritesRow />
      <TopicRows />
    </div>
  )
}

const Placeholders = () => (
  <div className={style.body}>
    <RowPlaceholder />
    <RowPlaceholder />
    <RowPlaceholder />
  </div>
)

/** Lets home rest while nobody sees it, and loads it anew when they are back. */
function useHomeInSight() {
  const home = useHome()
  const isInSight = useIsInSight()
  const isBack = useRef(false)
  const load = () => home.add({ type: 'load' })
  useReconnection(load)
  useRepeatedLook(180_000, load)
  useEffect(() => {
    if (!isInSight) return
    const show = () => {
      home.add({ type: 'shown', isBack: isBack.current })
      isBack.current = true
    }
    const hide = () => home.add({ type: 'hidden' })
    show()
    const stopListening = phone.lifeCycle.listen((state) => (state === 'resumed' ? show() : hide()))
    return () => {
      stopListening()
      hide()
    }
  }, [home, isInSight])
}
