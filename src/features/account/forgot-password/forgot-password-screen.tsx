import mail from '@material-symbols/svg-400/rounded/mail.svg?raw'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage } from '#core/navigation/index.ts'
import { TapThrottle } from '#core/timing/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { CloseButton } from '#ui/controls/close-button.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { showErrorDialog, showMessageDialog } from '#ui/dialogs/index.ts'
import { AppTextField } from '#ui/fields/app-text-field.tsx'
import { Form } from '#ui/fields/form.tsx'
import { FormPage } from '#ui/layout/form-page.tsx'
import type { Provider } from '../arrival/auth-repository.ts'
import { forgotPasswordController } from './forgot-password-controller.ts'
import style from './forgot-password-screen.module.css'
import { registerPasswordReset } from './register.ts'
import { mailSent, noPasswordNeeded } from './reset-messages.ts'
import { SupportLine } from './support-line.tsx'

services.load(registerPasswordReset)

export default function ForgotPasswordScreen() {
  const navigation = useNavigation()
  const page = usePage('forgotPassword')
  const email = page.extra?.email ?? ''
  const change = (text: string) => controller.add({ type: 'forgotPasswordEmailChanged', text })
  const controller = useController(forgotPasswordController, email)
  const { isEmailValidState, isLoadingState, emailErrorText } = useScreenState(controller)
  const taps = page.keep(TapThrottle, () => new TapThrottle())

  useReactions(controller, ({ successState, forgotPasswordStatus, generalErrorState }) => {
    successState?.take(() => void showMessageDialog(page, mailSent))
    forgotPasswordStatus?.take((provider) => void offer(provider))
    generalErrorState?.take((advice) => void showErrorDialog(page, advice))
  })

  async function offer(provider: Provider) {
    const message = noPasswordNeeded(provider)
    const choice = await showMessageDialog(page, { ...message, confirmText: message.title, secondText: 'Cancel' })
    if (choice === 'confirm') page.pop(provider)
  }

  return (
    <FormPage title="Forgot Password" onBack={null} actions={<CloseButton onClick={() => void navigation.back()} />}>
      <p className={style.request}>Please enter your registered email address to send you the password reset link</p>
      <Form
        onSubmit={({ email = '' }) => {
          taps.run(() => controller.add({ type: 'forgotPasswordSubmitted', text: email }))
        }}
      >
        <AppTextField
          kind="email"
          name="email"
          enterKey="send"
          start={<Icon svg={mail} />}
          initialText={email}
          errorText={emailErrorText}
          onChange={change}
        />
        <Button type="submit" disabled={!isEmailValidState} isBusy={isLoadingState}>
          Send
        </Button>
      </Form>
      <SupportLine />
    </FormPage>
  )
}
