import cancel from '@material-symbols/svg-400/rounded/cancel-fill.svg?raw'
import error from '@material-symbols/svg-400/rounded/error-fill.svg?raw'
import { useImperativeHandle, useRef } from 'react'
import { EndButton } from './end-button.tsx'
import { SecretField } from './secret-field.tsx'
import { TextField, type TextFieldProps } from './text-field.tsx'
import { digitsOnly, masked, pinOrNothing, withoutSpaces } from './text-format.ts'
import type { FieldHandle } from './use-text.ts'

interface Kind extends Pick<TextFieldProps, 'label' | 'format' | 'input' | 'messageLines'> {
  isSecret?: boolean
  canClear?: boolean
}

/** Nothing that a keyboard may change, also while a password is shown. */
const account = { autoCapitalize: 'none', autoCorrect: 'off', spellCheck: false }

const kinds = {
  email: {
    label: 'Email',
    canClear: true,
    format: withoutSpaces,
    input: { ...account, inputMode: 'email', autoComplete: 'email' },
  },
  emailAndUserName: {
    label: 'Email',
    canClear: true,
    input: { ...account, inputMode: 'email', autoComplete: 'username' },
  },
  password: {
    label: 'Password',
    isSecret: true,
    // What is wrong with a password takes two lines on a phone.
    messageLines: 2,
    input: { ...account, type: 'password', autoComplete: 'current-password' },
  },
  pin: {
    label: 'PIN',
    isSecret: true,
    messageLines: 2,
    format: pinOrNothing,
    // No password field: managers would put in the one for signing in by e-mail.
    input: { inputMode: 'numeric', autoComplete: 'off' },
  },
  name: { label: 'Name', canClear: true, input: { autoComplete: 'name' } },
  cvv: { label: 'CVV', isSecret: true, format: digitsOnly(4), input: { inputMode: 'numeric', autoComplete: 'cc-csc' } },
  text: { label: '' },
  date: { label: 'Date', format: masked('##/##/####', { eager: true }), input: { inputMode: 'numeric' } },
} satisfies Record<string, Kind>

interface Props extends Omit<TextFieldProps, 'label' | 'end' | 'isSecret'> {
  /** Phone numbers aren't among them: they have a field of their own, `PhoneNumberInput`. */
  kind: keyof typeof kinds
  /** Without one, the kind's own. */
  label?: string
  /** While there is an error, its icon takes the place of the control at the end. */
  showErrorIcon?: boolean
  /** Without its text, an error only colours the field. */
  showErrorText?: boolean
  /** Called after the customer emptied the field, and when the error icon is tapped. */
  onClear?(): void
}

/** A field whose kind decides on keyboard, autofill, what can be typed and the control at its end. */
export function AppTextField({
  ref,
  kind,
  errorText,
  isValid = true,
  showErrorIcon,
  showErrorText = true,
  onClear,
  input,
  ...rest
}: Props) {
  const { isSecret, canClear, ...preset }: Kind = kinds[kind]
  const field = useRef<FieldHandle>(null)
  useImperativeHandle(ref, () => field.current!)
  const clear = () => {
    field.current!.clear()
    onClear?.()
  }

  const Field = isSecret ? SecretField : TextField
  return (
    <Field
      {...preset}
      {...rest}
      ref={field}
      input={{ ...preset.input, ...input }}
      errorText={showErrorText ? errorText : undefined}
      isValid={isValid && !errorText}
      end={
        showErrorIcon && errorText ? (
          <EndButton icon={error} label="error icon" warns onClick={onClear} />
        ) : canClear && !rest.disabled ? (
          <EndButton icon={cancel} label="close icon" onClick={clear} />
        ) : undefined
      }
    />
  )
}
