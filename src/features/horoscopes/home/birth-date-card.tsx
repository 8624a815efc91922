import { services } from '#core/locator/service-locator.ts'
import { useNavigation } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import style from './card.module.css'
import { horoscopesController } from './horoscopes-controller.ts'

/** For everybody whose sign isn't known yet. */
export function BirthDateCard() {
  const navigation = useNavigation()
  const controller = services.get(horoscopesController)
  const add = () => {
    controller.add({ type: 'addBirthdateClicked' })
    if (controller.state.isUserSignedIn) void navigation.pushNamedRoute('updateAccount')
    else void navigation.pushNamedRoute('auth', { extra: { returnRoute: 'horoscopes' } })
  }
  return (
    <section className={style.card}>
      <h2 className={style.title}>All About Your Zodiac Sign</h2>
      <p className={style.text}>Read your daily horoscopes, and learn more about your zodiac sign.</p>
      <Button onClick={add}>Add Your Birthdate</Button>
    </section>
  )
}
