import visibilityOff from '@material-symbols/svg-400/rounded/visibility_off-fill.svg?raw'
import visibility from '@material-symbols/svg-400/rounded/visibility-fill.svg?raw'
import { useState } from 'react'
import { EndButton } from './end-button.tsx'
import style from './secret-field.module.css'
import { TextField, type TextFieldProps } from './text-field.tsx'

/** Hides what is typed until the customer wants to see it, and always from session recordings. */
export function SecretField({ input, end, ...rest }: TextFieldProps) {
  const [isShown, setShown] = useState(false)
  const hidden = input?.type === 'password' ? { type: 'password' } : { type: 'text', className: style.covered }
  return (
    <TextField
      {...rest}
      isSecret
      input={{ ...input, ...(isShown ? { type: 'text' } : hidden) }}
      end={
        end ?? (
          <EndButton
            icon={isShown ? visibility : visibilityOff}
            label={isShown ? 'see password' : 'hide password'}
            onClick={() => setShown(!isShown)}
          />
        )
      }
    />
  )
}
