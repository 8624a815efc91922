import { type FormEvent, type FormHTMLAttributes, useEffect, useRef } from 'react'
import { closeScreenKeyboard } from '#ui/touch/keyboard.ts'

interface Props extends Omit<FormHTMLAttributes<HTMLFormElement>, 'onSubmit'> {
  /** Called with the texts of the named fields, once all fields are valid. */
  onSubmit(values: Record<string, string>): void
}

/**
 * A form that Enter, a submit button and password managers know how to send. While a field is invalid it isn't sent: the
 * fields say what is wrong, and the first of them gets the focus. One that is refused afterwards comes into sight.
 */
export function Form({ onSubmit, ...rest }: Props) {
  const form = useRef<HTMLFormElement>(null)
  const isSent = useRef(false)
  useEffect(() => {
    const refused = isSent.current && form.current!.querySelector('[data-invalid]')
    if (!refused) return
    isSent.current = false
    refused.scrollIntoView({ block: 'nearest' })
  })
  const submit = (event: FormEvent<HTMLFormElement>) => {
    event.preventDefault()
    closeScreenKeyboard()
    isSent.current = true
    onSubmit(Object.fromEntries(new FormData(event.currentTarget)) as Record<string, string>)
  }
  const leadToFirst = ({ currentTarget, target }: FormEvent<HTMLFormElement>) => {
    if (target === currentTarget.querySelector(':is(input, select, textarea):invalid')) (target as HTMLElement).focus()
  }
  const startAnew = () => {
    isSent.current = false
  }
  return <form {...rest} ref={form} onSubmit={submit} onInputCapture={startAnew} onInvalidCapture={leadToFirst} />
}
