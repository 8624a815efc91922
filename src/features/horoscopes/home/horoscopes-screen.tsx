import { useEffect } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useNavigation, useReturn } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { registerHoroscopes } from '../register.ts'
import { AllSignsStrip } from '../signs/all-signs-strip.tsx'
import { signPicture } from '../signs/sign-pictures.ts'
import { BirthDateCard } from './birth-date-card.tsx'
import { horoscopesController } from './horoscopes-controller.ts'
import style from './horoscopes-screen.module.css'
import { TodayCard } from './today-card.tsx'

services.load(registerHoroscopes)

/** The tab with today's horoscope for the customer, and the way to those of all signs. */
export default function HoroscopesScreen() {
  const navigation = useNavigation()
  const controller = services.get(horoscopesController)
  const isUserSignedIn = useScreenState(controller, ({ isUserSignedIn }) => isUserSignedIn)
  const userSymbol = useScreenState(controller, ({ userSymbol }) => userSymbol)
  const load = () => controller.add({ type: 'load' })
  useEffect(() => controller.add({ type: 'load' }), [controller])
  useReturn(load)

  const editBirthDate = () => {
    controller.add({ type: 'editBirthdateClicked' })
    void navigation.pushNamedRoute('updateAccount')
  }
  return (
    <TopBarPage title="Horoscopes" onBack={null}>
      <div className={style.page}>
        <div className={style.header}>
          {isUserSignedIn !== null && <img src={signPicture(userSymbol ?? 'none')} alt="" />}
        </div>
        <div className={style.cards}>
          {isUserSignedIn === null ? <div className={style.unknown} /> : userSymbol ? <TodayCard /> : <BirthDateCard />}
          <AllSignsStrip onSelect={(sign) => controller.add({ type: 'horoscopeSignClicked', sign })} />
        </div>
        {userSymbol && (
          <div className={style.other}>
            Not your Zodiac Sign?
            <Button kind="text" onClick={editBirthDate}>
              Edit Your Birthdate
            </Button>
          </div>
        )}
      </div>
    </TopBarPage>
  )
}
