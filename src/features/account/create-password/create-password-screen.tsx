import account from '@material-symbols/svg-400/rounded/account_circle-fill.svg?raw'
import { useEffect } from 'react'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage } from '#core/navigation/index.ts'
import { TapThrottle } from '#core/timing/index.ts'
import { AccountRefusedError } from '#data/customer/user-accounts.ts'
import { Button } from '#ui/controls/button.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { showErrorDialog } from '#ui/dialogs/index.ts'
import { AppTextField } from '#ui/fields/app-text-field.tsx'
import { validateEmail, validatePassword } from '#ui/fields/credentials.ts'
import { Form } from '#ui/fields/form.tsx'
import { EmptyResultsView, FailedResultsView } from '#ui/layout/empty-results-view.tsx'
import { FormPage } from '#ui/layout/form-page.tsx'
import { closeSignIn } from '../arrival/close-sign-in.ts'
import { emailTaken, networkAdvice } from '../arrival/sign-in-messages.ts'
import { createPasswordController } from './create-password-controller.ts'
import style from './create-password-screen.module.css'
import { registerCreatePassword } from './register.ts'

services.load(registerCreatePassword)

export default function CreatePasswordScreen() {
  const { extra } = usePage('createPassword')
  return extra ? <CreatePassword {...extra} /> : <SignInFirst />
}

/** Whoever comes by an address alone hasn't shown who they are. */
function SignInFirst() {
  const navigation = useNavigation()
  useEffect(() => navigation.navigateToRoute('signIn'), [navigation])
  return null
}

function CreatePassword({ userId, phoneNumber }: { userId: number; phoneNumber: string }) {
  const navigation = useNavigation()
  const page = usePage()
  const controller = useController(createPasswordController, userId, phoneNumber)
  const { step, user } = useScreenState(controller)
  const taps = page.keep(TapThrottle, () => new TapThrottle())

  useReactions(controller, ({ saveFailed, ended }) => {
    saveFailed?.take((error) => {
      const isTaken = error instanceof AccountRefusedError && error.resultCode !== 'FailedValidation'
      void showErrorDialog(page, isTaken ? emailTaken : networkAdvice(error))
    })
    ended?.take((mayGoOn) => {
      if (mayGoOn || !navigation.popToRoute('signIn')) closeSignIn(navigation, page, mayGoOn)
    })
  })

  const hasEmail = !!user?.email
  return (
    <FormPage title="Sign In to Your Account" isLoading={step === 'loading' || step === 'saving'}>
      {step === 'signedOut' ? (
        <EmptyResultsView title="Please Sign In Again" message="Your sign-in has ended meanwhile.">
          <Button onClick={() => navigation.popToRoute('signIn') ?? navigation.navigateToRoute('signIn')}>
            Sign In
          </Button>
        </EmptyResultsView>
      ) : step === 'stuck' ? (
        <FailedResultsView onRetry={() => controller.add({ type: 'retried' })} />
      ) : (
        user && (
          <>
            <div className={style.picture}>
              <Icon svg={account} size={160} />
            </div>
            <p className={style.request}>Please create {hasEmail ? '' : 'an email and '}a password for your account</p>
            <Form
              onSubmit={({ email = '', password = '' }) =>
                taps.run(() => controller.add({ type: 'submitted', email, password }))
              }
            >
              <AppTextField
                kind="email"
                name="email"
                enterKey="next"
                initialText={user.email ?? ''}
                disabled={hasEmail}
                validate={hasEmail ? undefined : validateEmail}
              />
              <AppTextField
                kind="password"
                name="password"
                enterKey="done"
                validate={validatePassword}
                input={{ autoComplete: 'new-password' }}
              />
              <Button type="submit" isBusy={step === 'saving'}>
                Refresh account
              </Button>
            </Form>
          </>
        )
      )}
    </FormPage>
  )
}
