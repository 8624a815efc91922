import { useState } from 'react'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage } from '#core/navigation/index.ts'
import { TapThrottle } from '#core/timing/index.ts'
import type { PhoneInputValue } from '#data/customer/phone-entry.ts'
import { fullNumber } from '#data/phone-numbers.ts'
import { Button } from '#ui/controls/button.tsx'
import { type Message, showMessageDialog } from '#ui/dialogs/index.ts'
import { AppTextField } from '#ui/fields/app-text-field.tsx'
import { Form } from '#ui/fields/form.tsx'
import { PhoneEntryField } from '#ui/fields/phone-entry-field.tsx'
import { FormPage } from '#ui/layout/form-page.tsx'
import type { Refusal } from '../arrival/auth-repository.ts'
import { closeSignIn } from '../arrival/close-sign-in.ts'
import { OtherWayIn } from '../arrival/other-way-in.tsx'
import { emailTaken, tooManyAttempts } from '../arrival/sign-in-messages.ts'
import { useVisitorsOnly } from '../arrival/use-visitors-only.ts'
import { phoneSignInController } from './phone-sign-in-controller.ts'
import { registerPhoneSignIn } from './register.ts'

services.load(registerPhoneSignIn)

const refusals: { readonly [Reason in Refusal]?: Message } = {
  wrongCredentials: {
    title: 'Sign In',
    message: "You've entered an incorrect phone number or PIN. Please check your account credentials and try again.",
    confirmText: 'Try Again',
  },
  tooManyAttempts,
  missingCredentials: { title: 'Sign In', message: 'Please enter the credentials', confirmText: 'Retry now' },
  emailAccount: { title: 'Sign In', message: emailTaken, confirmText: 'Sign In With Email' },
}

const connectionError: Message = {
  title: 'Sign In Error',
  message: 'There was a server connection error. Please try again!',
  confirmText: 'Try Again',
}

const visitor = { onFile: null }

const incorrectPin = "We're sorry, but you've entered an incorrect phone number or PIN. Please try again."

export default function PhoneSignInScreen() {
  const navigation = useNavigation()
  const page = usePage('phoneSignIn')
  const controller = useController(phoneSignInController)
  const state = useScreenState(controller)
  const taps = page.keep(TapThrottle, () => new TapThrottle())
  const [phone, setPhone] = useState<PhoneInputValue>()
  const [isPinValid, setPinValid] = useState(false)
  useVisitorsOnly()

  const signInWithEmail = () => {
    if (!navigation.popToRoute('signIn')) void navigation.pushNamedRoute('signIn', { extra: page.extra })
  }

  useReactions(controller, ({ signedIn, passwordMissing, failure }) => {
    signedIn?.take(() => closeSignIn(navigation, page, true))
    passwordMissing?.take((userId) => {
      void navigation.pushNamedRoute('createPassword', { extra: { userId, phoneNumber: phone!.number } })
    })
    failure?.take(async (reason) => {
      const message = (reason && refusals[reason]) ?? connectionError
      await showMessageDialog(page, { ...message, isBlocking: true })
      if (reason === 'emailAccount') signInWithEmail()
    })
  })

  return (
    <FormPage title="Sign In to Your Account" isLoading={state.isLoading}>
      <Form
        onSubmit={({ pin = '' }) => {
          taps.run(() => controller.add({ type: 'signInPressed', phoneNumber: fullNumber(phone!), pin }))
        }}
      >
        <PhoneEntryField entry={visitor} onChange={setPhone} />
        <AppTextField
          kind="pin"
          name="pin"
          enterKey="done"
          errorText={state.wasRefused && !isPinValid ? incorrectPin : undefined}
          onChange={(pin) => setPinValid(pin.length === 4)}
        />
        <Button type="submit" disabled={!phone?.isValid || !isPinValid} isBusy={state.isLoading}>
          Sign In
        </Button>
      </Form>
      <OtherWayIn
        name="Email"
        onClick={() =>
          taps.run(() => {
            controller.add({ type: 'signInWithEmailTapped' })
            signInWithEmail()
          })
        }
      />
    </FormPage>
  )
}
