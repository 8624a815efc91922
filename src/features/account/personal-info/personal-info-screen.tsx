import save from '@material-symbols/svg-400/rounded/check.svg?raw'
import { subYears } from 'date-fns'
import { type ComponentProps, useId } from 'react'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import { clock } from '#core/timing/index.ts'
import { DateTime } from '#core/values/index.ts'
import { longestName } from '#data/models/account.ts'
import { IconButton } from '#ui/controls/icon-button.tsx'
import { AppTextField } from '#ui/fields/app-text-field.tsx'
import { DateField } from '#ui/fields/date-field.tsx'
import { Form } from '#ui/fields/form.tsx'
import { PhoneEntryField } from '#ui/fields/phone-entry-field.tsx'
import { FailedResultsView } from '#ui/layout/empty-results-view.tsx'
import { FormPage } from '#ui/layout/form-page.tsx'
import { type PersonalText, pinProblem, userNameProblem } from './personal-data.ts'
import style from './personal-info-screen.module.css'
import { registerPersonalInfo } from './register.ts'
import { canSave, updateAccountController } from './update-account-controller.ts'

services.load(registerPersonalInfo)

const nameTaken = 'Sorry, that member name is already in use. Please retry with another member name.'

/** The marketplace fills in an older day for customers who gave none. */
const earliestBirthDate = DateTime.fromJson('1901-01-01')

export default function PersonalInfoScreen() {
  const navigation = useNavigation()
  const page = usePage('updateAccount')
  const form = useId()
  const load = { type: 'load' } as const
  const controller = useController(updateAccountController)
  const state = useScreenState(controller)
  const { step, known, wanted, phone, isSaving } = state
  useReturn(() => {
    if (step === 'failed') controller.add(load)
    else if (phone.onFile === undefined) controller.add({ type: 'loadPhone' })
  })
  useReactions(controller, ({ saved }) => {
    saved?.take(() => (page.isDeepLink ? navigation.navigateToRoute('home') : page.pop(true)))
  })

  const text = (field: PersonalText): Partial<ComponentProps<typeof AppTextField>> => ({
    look: 'thin',
    enterKey: 'next',
    initialText: known[field],
    onChange: (text) => controller.add({ type: 'textChanged', field, text }),
  })
  const name = { autoComplete: 'off', maxLength: longestName }
  return (
    <FormPage
      title="Update Account"
      actions={
        <IconButton
          icon={save}
          label="Update Button"
          title="Update Button"
          type="submit"
          form={form}
          disabled={!canSave(state)}
        />
      }
      isLoading={step === 'loading' || isSaving}
    >
      {step === 'failed' ? (
        <FailedResultsView onRetry={() => controller.add(load)} />
      ) : (
        // The controller checks what was changed. What wasn't may be older than today's rules, such as a phone number.
        <Form id={form} noValidate onSubmit={() => controller.add({ type: 'save' })}>
          <h2 className={style.caption}>Personal Info</h2>
          <AppTextField
            kind="text"
            label="Username"
            {...text('userName')}
            validate={(text) => userNameProblem(text, known.userName)}
            errorText={state.isNameTaken ? nameTaken : undefined}
            messageLines={2}
            input={{ ...name, autoCapitalize: 'none', autoCorrect: 'off', spellCheck: false }}
          />
          <AppTextField
            kind="text"
            label="First Name"
            {...text('firstName')}
            input={{ ...name, autoComplete: 'given-name' }}
          />
          <AppTextField
            kind="text"
            label="Last Name"
            {...text('lastName')}
            input={{ ...name, autoComplete: 'family-name' }}
          />
          <DateField
            label="Date of Birth"
            help="You should be at least eighteen (18) years old"
            date={wanted.birthDate}
            earliest={earliestBirthDate}
            latest={DateTime.local(subYears(services.get(clock).now(), 18))}
            onPick={(date) => date && controller.add({ type: 'birthDatePicked', date })}
          />
          <AppTextField
            kind="pin"
            label="Pin"
            {...text('pin')}
            validate={(pin) => pinProblem(pin, known.pin)}
            messageLines={1}
          />
          <h2 className={style.caption}>Contact Info</h2>
          <PhoneEntryField
            entry={phone}
            look="thin"
            isOptional={!phone.onFile}
            onChange={(value) => controller.add({ type: 'phoneChanged', value })}
          />
          <AppTextField kind="email" look="thin" initialText={state.email} disabled messageLines={0} />
          <p className={style.note}>The address is associated with your Vixo account. You can’t change this address.</p>
        </Form>
      )}
    </FormPage>
  )
}
