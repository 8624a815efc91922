import picture from '#assets/pictures/welcome.svg'
import { analytics } from '#core/analytics/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useBackHandler, useNavigation, usePage } from '#core/navigation/index.ts'
import { TapThrottle } from '#core/timing/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { CloseButton } from '#ui/controls/close-button.tsx'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import { leaveSignIn } from '../arrival/close-sign-in.ts'
import { useVisitorsOnly } from '../arrival/use-visitors-only.ts'
import style from './sign-in-gate-screen.module.css'

const events = { signUp: 'Registration Button Clicked', signIn: 'Login Clicked' }

/** Invites visitors to sign in or to create an account, wherever the app needs to know its customer. */
export default function SignInGateScreen() {
  const navigation = useNavigation()
  const page = usePage('auth')
  const taps = page.keep(TapThrottle, () => new TapThrottle())
  useVisitorsOnly()

  const leave = () => leaveSignIn(navigation, page)
  // The page below may have nothing to show to visitors.
  useBackHandler(() => {
    leave()
    return false
  })

  const open = (route: 'signUp' | 'signIn') =>
    taps.run(() => {
      services.get(analytics).trackEvent(events[route])
      void navigation.pushNamedRoute(route, { extra: page.extra })
    })

  return (
    <main className={style.gate}>
      <div className={style.invitation}>
        <img src={picture} alt="" />
        <h1 className={style.title}>Please Sign-in or Create an Account to Continue</h1>
      </div>
      <div className={style.actions}>
        <Button className={style.create} onClick={() => open('signUp')}>
          Create Account
        </Button>
        <p>
          Been here before?{' '}
          <InlineButton aria-label="sign in" onClick={() => open('signIn')}>
            Sign In
          </InlineButton>
        </p>
      </div>
      <CloseButton className={style.close} onClick={leave} />
    </main>
  )
}
