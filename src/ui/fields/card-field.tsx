import style from './card-field.module.css'
import {
  cardNumberFormat,
  countCardDigits,
  expirationFormat,
  validateCardNumber,
  validateExpiration,
} from './card-rules.ts'
import { SecretField } from './secret-field.tsx'
import { TextField, type TextFieldProps } from './text-field.tsx'
import { digitsOnly, keeping } from './text-format.ts'

const atLeast = (length: number, message: string) => (text: string) => (text.length < length ? message : null)

const kinds = {
  text: {
    label: 'Credit Card Holder',
    format: keeping(/\D/, 40),
    validate: atLeast(8, 'Please enter a valid holder name'),
    input: { autoComplete: 'cc-name' },
  },
  cardNumber: {
    label: 'Card Number',
    hint: 'XXXX-XXXX-XXXX-XXXX',
    format: cardNumberFormat,
    count: countCardDigits,
    validate: validateCardNumber,
    isSecret: true,
    input: { inputMode: 'numeric', autoComplete: 'cc-number' },
  },
  expiration: {
    label: 'Expiration Date',
    hint: 'mm/yy',
    format: expirationFormat,
    validate: validateExpiration,
    input: { inputMode: 'numeric', autoComplete: 'cc-exp' },
  },
  cvv: {
    label: 'CVV',
    format: digitsOnly(4),
    validate: atLeast(3, 'Enter a valid CVV'),
    input: { inputMode: 'numeric', autoComplete: 'cc-csc' },
  },
  zip: {
    label: 'ZIP Code',
    format: keeping(/[a-zA-Z0-9-]/),
    validate: atLeast(1, 'Enter a valid ZIP code'),
    input: { autoComplete: 'postal-code', autoCapitalize: 'characters' },
  },
} satisfies Record<string, Partial<TextFieldProps>>

interface Props
  extends Pick<
    TextFieldProps,
    'ref' | 'name' | 'initialText' | 'errorText' | 'enterKey' | 'end' | 'onChange' | 'onLeave' | 'disabled'
  > {
  /** The country isn't among them: it has a menu of its own, `CountrySelectField`. */
  kind: keyof typeof kinds
  /** The form shows a stored card. Of its number there are only the last digits, and they can't be changed. */
  isUpdateMode?: boolean
}

/** A field of the forms that take or change a card. */
export function CardField({ kind, isUpdateMode, ...rest }: Props) {
  const Field = kind === 'cvv' ? SecretField : TextField
  return <Field look="compact" {...kinds[kind]} {...(isUpdateMode && stored)} {...rest} />
}

const stored = {
  disabled: true,
  count: undefined,
  start: (
    <span className={style.hiddenDigits} aria-hidden>
      ••••
    </span>
  ),
}
