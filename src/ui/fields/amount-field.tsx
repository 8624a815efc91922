import attachMoney from '@material-symbols/svg-400/rounded/attach_money.svg?raw'
import { Icon } from '#ui/controls/icon.tsx'
import { amountFormat } from './amount-format.ts'
import { TextField, type TextFieldProps } from './text-field.tsx'

interface Props
  extends Pick<
    TextFieldProps,
    'ref' | 'label' | 'name' | 'initialText' | 'errorText' | 'isValid' | 'messageLines' | 'onEnter'
  > {
  /** Amounts stay below this many dollars. */
  below?: number
  /** The dollar sign is an icon before the text, as in a range of prices. */
  hasIcon?: boolean
  /** Hears the plain number, such as "25.5", and nothing for an empty field. */
  onChange?(amount: string): void
}

/** Takes an amount of dollars. What it shows is exactly what it reports. */
export const AmountField = ({ below = 1_000_000, hasIcon, onChange, ...rest }: Props) => (
  <TextField
    look="thin"
    hint={hasIcon ? undefined : '$0.00'}
    {...rest}
    start={hasIcon && <Icon svg={attachMoney} size={20} />}
    format={amountFormat(below, hasIcon ? '' : '$')}
    onChange={(text) => onChange?.(text.replace(/^\$|\.$/g, ''))}
    input={{ inputMode: 'decimal', autoComplete: 'off' }}
  />
)
