import type { FormEvent, FormHTMLAttributes } from 'react'
import { closeScreenKeyboard } from '#ui/touch/keyboard.ts'

interface Props extends Omit<FormHTMLAttributes<HTMLFormElement>, 'onSubmit'> {
  /** Called with the texts of the named fields, once all fields are valid. */
  onSubmit(values: Record<string, string>): void
}

/**
 * A form that Enter, a submit button and password managers know how to send. While a field is invalid it isn't sent: the
 * fields say what is wrong, and the first of them gets the focus.
 */
export function Form({ onSubmit, ...rest }: Props) {
  const submit = (event: FormEvent<HTMLFormElement>) => {
    event.preventDefault()
    closeScreenKeyboard()
    onSubmit(Object.fromEntries(new FormData(event.currentTarget)) as Record<string, string>)
  }
  const leadToFirst = ({ currentTarget, target }: FormEvent<HTMLFormElement>) => {
    if (target === currentTarget.querySelector(':is(input, select, textarea):invalid')) (target as HTMLElement).focus()
  }
  return <form {...rest} onSubmit={submit} onInvalidCapture={leadToFirst} />
}
