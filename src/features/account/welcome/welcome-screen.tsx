import { useReactions } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage } from '#core/navigation/index.ts'
import { TapThrottle } from '#core/timing/index.ts'
import { appConfig } from '#data/configuration.ts'
import { Button } from '#ui/controls/button.tsx'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import { getStartedController, type NextRoute } from './get-started-controller.ts'
import { Introduction } from './introduction.tsx'
import { registerWelcome } from './register.ts'
import style from './welcome-screen.module.css'

services.load(registerWelcome)

/** Greets whoever opens the app for the first time. */
export default function WelcomeScreen() {
  const navigation = useNavigation()
  const page = usePage()
  const controller = useController(getStartedController)
  const taps = page.keep(TapThrottle, () => new TapThrottle())
  const { bestMatchConfig, links } = services.get(appConfig)

  useReactions(controller, ({ route }) => route?.take((next) => navigation.navigateToRoute(next)))

  const choose = (route: NextRoute) => taps.run(() => controller.add({ type: 'getStartedRouteChosen', route }))
  const openGuarantee = () =>
    taps.run(() => {
      const extra = { title: 'Satisfaction Guarantee', url: links.satisfactionGuarantee }
      void navigation.pushNamedRoute('webView', { extra })
    })

  return (
    <main className={style.welcome}>
      <Introduction onGuarantee={openGuarantee} />
      <div className={style.actions}>
        <Button
          isWide
          aria-label="get started"
          onClick={() => choose(bestMatchConfig.defaultRegFlow ? 'bestMatch' : 'auth')}
        >
          Get started
        </Button>
        <p>
          Been here before?
          <InlineButton aria-label="sign in" className={style.signIn} onClick={() => choose('signIn')}>
            Sign In
          </InlineButton>
        </p>
      </div>
    </main>
  )
}
