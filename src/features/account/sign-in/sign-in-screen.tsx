import lock from '@material-symbols/svg-400/rounded/lock_reset.svg?raw'
import type { KeyboardEvent } from 'react'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage } from '#core/navigation/index.ts'
import { TapThrottle } from '#core/timing/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { CloseButton } from '#ui/controls/close-button.tsx'
import { showMessageDialog } from '#ui/dialogs/index.ts'
import { AppTextField } from '#ui/fields/app-text-field.tsx'
import { Form } from '#ui/fields/form.tsx'
import { FormPage } from '#ui/layout/form-page.tsx'
import type { Provider } from '../arrival/auth-repository.ts'
import { closeSignIn, leaveSignIn } from '../arrival/close-sign-in.ts'
import { OtherWayIn } from '../arrival/other-way-in.tsx'
import { emailTaken, providerMessage } from '../arrival/sign-in-messages.ts'
import { useVisitorsOnly } from '../arrival/use-visitors-only.ts'
import { ProviderButtons } from '../provider/provider-buttons.tsx'
import { registerSignIn } from './register.ts'
import { signInController } from './sign-in-controller.ts'
import style from './sign-in-screen.module.css'

services.load(registerSignIn)

export default function EmailSignInScreen() {
  const navigation = useNavigation()
  const page = usePage('signIn')
  const email = page.extra?.email ?? ''
  const controller = useController(signInController, email)
  const state = useScreenState(controller)
  const taps = page.keep(TapThrottle, () => new TapThrottle())
  useVisitorsOnly()

  const signInWith = (provider: Provider) => controller.add({ type: 'providerChosen', provider })

  const signIn = ({ userNameEmail = '', password = '' }) =>
    taps.run(() => controller.add({ type: 'signInPressed', userNameEmail, password }))
  // The button is off while something is missing, and keeps the form from being sent. Enter then tells what it is.
  const complainOnEnter = ({ key, target, currentTarget, defaultPrevented }: KeyboardEvent<HTMLFormElement>) => {
    if (key === 'Enter' && target instanceof HTMLInputElement && !defaultPrevented && !state.signInButtonEnabled)
      signIn(Object.fromEntries(new FormData(currentTarget)) as Record<string, string>)
  }

  const offer = async (provider: Provider) => {
    if ((await showMessageDialog(page, providerMessage(provider))) === 'confirm') signInWith(provider)
  }

  useReactions(controller, ({ navigateToHome, appleSignInError, networkError, googleSignInError, emailConflict }) => {
    navigateToHome?.take(() => closeSignIn(navigation, page, true))
    appleSignInError?.take(() => void offer('Apple'))
    networkError?.take((message) => void showMessageDialog(page, message))
    googleSignInError?.take(() => void offer('Google'))
    emailConflict?.take(() => void showMessageDialog(page, { title: 'Sign In With Email', message: emailTaken }))
  })

  const openForgotPassword = async (typed: string) => {
    controller.add({ type: 'forgotPasswordClicked' })
    // A user name is no address. Keyboards leave a blank behind what they suggest.
    const email = /^\s*(\S+@\S*)\s*$/.exec(typed)?.[1] ?? ''
    const provider = await navigation.pushNamedRoute('forgotPassword', { extra: { email } })
    if (provider) signInWith(provider)
  }
  const openPhoneSignIn = () => {
    controller.add({ type: 'phoneSignInClicked' })
    void navigation.pushNamedRoute('phoneSignIn', { extra: page.extra })
  }

  return (
    <FormPage
      title="Sign In to Your Account"
      actions={<CloseButton onClick={() => leaveSignIn(navigation, page)} />}
      isLoading={state.loading}
    >
      <ProviderButtons
        caption="OR CONTINUE WITH USERNAME/EMAIL"
        onChoose={(provider) => taps.run(() => signInWith(provider))}
      />
      <Form onSubmit={signIn} onKeyDown={complainOnEnter}>
        <AppTextField
          kind="emailAndUserName"
          name="userNameEmail"
          label="Username or Email"
          enterKey="next"
          initialText={email}
          messageLines={2}
          errorText={state.email.error}
          onChange={(text) => controller.add({ type: 'emailChanged', text })}
        />
        <AppTextField
          kind="password"
          name="password"
          enterKey="done"
          messageLines={0}
          errorText={state.password.error}
          isValid={state.password.error === undefined}
          onChange={(text) => controller.add({ type: 'passwordChanged', text })}
        />
        <Button
          kind="text"
          icon={lock}
          className={style.forgotten}
          onClick={({ currentTarget }) => {
            const typed = new FormData(currentTarget.form!).get('userNameEmail')
            taps.run(() => void openForgotPassword(String(typed)))
          }}
        >
          Forgot Password?
        </Button>
        <Button type="submit" disabled={!state.signInButtonEnabled} isBusy={state.signInButtonLoading}>
          Sign In
        </Button>
      </Form>
      <OtherWayIn name="Phone Number" onClick={() => taps.run(openPhoneSignIn)} />
    </FormPage>
  )
}
