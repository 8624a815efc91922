import { useRef, useState } from 'react'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage } from '#core/navigation/index.ts'
import { TapThrottle } from '#core/timing/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { CheckRow } from '#ui/controls/choice-rows.tsx'
import { CloseButton } from '#ui/controls/close-button.tsx'
import { showMessageDialog } from '#ui/dialogs/index.ts'
import { AppTextField } from '#ui/fields/app-text-field.tsx'
import { validateEmail, validatePassword } from '#ui/fields/credentials.ts'
import { Form } from '#ui/fields/form.tsx'
import type { FieldHandle } from '#ui/fields/use-text.ts'
import { FormPage } from '#ui/layout/form-page.tsx'
import type { Provider } from '../arrival/auth-repository.ts'
import { closeSignIn, leaveSignIn } from '../arrival/close-sign-in.ts'
import { useVisitorsOnly } from '../arrival/use-visitors-only.ts'
import { ProviderButtons } from '../provider/provider-buttons.tsx'
import style from './create-account-screen.module.css'
import { LegalTexts } from './legal-texts.tsx'
import { registerRegistration } from './register.ts'
import { registrationController } from './registration-controller.ts'

services.load(registerRegistration)

const checkEmail = (text: string) => validateEmail(text) && 'Please enter a valid email address'

export default function CreateAccountScreen() {
  const navigation = useNavigation()
  const page = usePage('signUp')
  const controller = useController(registrationController)
  const { loading } = useScreenState(controller)
  const taps = page.keep(TapThrottle, () => new TapThrottle())
  const email = useRef<FieldHandle>(null)
  const password = useRef<FieldHandle>(null)
  const [isComplete, setComplete] = useState(false)
  const [errors, setErrors] = useState<{ email?: string | null; password?: string | null }>({})
  useVisitorsOnly()

  const signUpWith = (provider: Provider) => controller.add({ type: 'providerChosen', provider })

  useReactions(controller, ({ signUpSuccess, failure }) => {
    signUpSuccess?.take(() => closeSignIn(navigation, page, true))
    failure?.take(async ({ message, way }) => {
      if ((await showMessageDialog(page, message)) !== 'confirm') return
      if (way === 'signIn') {
        void navigation.pushNamedRoute('signIn', { extra: { ...page.extra, email: email.current!.text } })
      } else if (way) signUpWith(way)
    })
  })

  const complain = () =>
    setErrors({ email: checkEmail(email.current!.text), password: validatePassword(password.current!.text) })

  return (
    <FormPage
      title="Create Vixo Account"
      actions={<CloseButton onClick={() => leaveSignIn(navigation, page)} />}
      isLoading={loading}
    >
      <ProviderButtons caption="OR CONTINUE WITH EMAIL" onChoose={(provider) => taps.run(() => signUpWith(provider))} />
      <Form
        onChange={({ currentTarget }) => setComplete(currentTarget.matches(':valid'))}
        onSubmit={({ email = '', password = '' }) =>
          taps.run(() => controller.add({ type: 'signUpPressed', email, password }))
        }
      >
        <AppTextField
          ref={email}
          kind="email"
          name="email"
          enterKey="next"
          validate={checkEmail}
          errorText={errors.email}
          onChange={() => setErrors({ ...errors, email: null })}
          onClear={() => setComplete(false)}
        />
        <AppTextField
          ref={password}
          kind="password"
          name="password"
          enterKey="done"
          validate={validatePassword}
          errorText={errors.password}
          onChange={() => setErrors({ ...errors, password: null })}
          input={{ autoComplete: 'new-password' }}
        />
        <div className={style.consent}>
          <CheckRow required onChange={complain}>
            I am at least 18 years old and have read and agree to the: <LegalTexts />
          </CheckRow>
        </div>
        <Button type="submit" disabled={!isComplete}>
          Create Account
        </Button>
      </Form>
    </FormPage>
  )
}
