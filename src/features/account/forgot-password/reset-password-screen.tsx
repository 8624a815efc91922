import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, usePage } from '#core/navigation/index.ts'
import { TapThrottle } from '#core/timing/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { showErrorDialog, showMessageDialog } from '#ui/dialogs/index.ts'
import { AppTextField } from '#ui/fields/app-text-field.tsx'
import { Form } from '#ui/fields/form.tsx'
import { FormPage } from '#ui/layout/form-page.tsx'
import { passwordResetController } from './password-reset-controller.ts'
import { registerPasswordReset } from './register.ts'
import { mailSent, noPasswordNeeded } from './reset-messages.ts'
import { SupportLine } from './support-line.tsx'

services.load(registerPasswordReset)

/** Forgot Password for a customer who is signed in: the account's address is known. */
export default function ResetPasswordScreen() {
  const page = usePage()
  const controller = useController(passwordResetController)
  const { email, isSending } = useScreenState(controller)
  const taps = page.keep(TapThrottle, () => new TapThrottle())

  useReactions(controller, ({ sent, passwordless, failed }) => {
    sent?.take(() => void showMessageDialog(page, mailSent))
    passwordless?.take((provider) => void showMessageDialog(page, noPasswordNeeded(provider)))
    failed?.take((advice) => void showErrorDialog(page, advice))
  })

  return (
    <FormPage title="Reset Password">
      <Form onSubmit={() => taps.run(() => controller.add({ type: 'sendPasswordReset' }))}>
        <AppTextField kind="email" initialText={email} disabled />
        <Button type="submit" disabled={!email} isBusy={isSending}>
          Send
        </Button>
      </Form>
      <SupportLine />
    </FormPage>
  )
}
