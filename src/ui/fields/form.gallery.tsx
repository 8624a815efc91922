import { useState } from 'react'
import { Button } from '#ui/controls/button.tsx'
import { State, States } from '#ui/gallery/states.tsx'
import { AppTextField } from './app-text-field.tsx'
import { validateEmail, validatePassword } from './credentials.ts'
import { Form } from './form.tsx'
import { LabeledFormField } from './labeled-form-field.tsx'

export default function FormStates() {
  const [sent, setSent] = useState<Record<string, string>>()
  return (
    <States>
      <State name="Create an account">
        <Form onSubmit={setSent} style={{ inlineSize: '100%' }}>
          <AppTextField kind="email" name="email" validate={validateEmail} enterKey="next" />
          <AppTextField
            kind="password"
            name="password"
            validate={validatePassword}
            enterKey="done"
            input={{ autoComplete: 'new-password' }}
          />
          <Button type="submit">Create Account</Button>
        </Form>
      </State>
      <State name="Sent">
        <output>{sent && Object.keys(sent).join(', ')}</output>
      </State>
      <State name="Plain fields, for long forms">
        <LabeledFormField label="Address Line 1" input={{ autoComplete: 'address-line1' }} />
        <LabeledFormField label="City" initialText="Springfield" errorText="Please enter a valid city" />
      </State>
    </States>
  )
}
