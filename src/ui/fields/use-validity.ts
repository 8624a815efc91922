import { type FormEvent, type RefObject, useId, useLayoutEffect, useState } from 'react'

type Control = HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement

export interface ValidityProps {
  /** What is wrong with this text, if anything. It keeps the form from being sent. */
  validate?(text: string): string | null | undefined
  /** What the screen itself has to say against the field, such as the server's refusal. Doesn't keep the form back. */
  errorText?: string | null
}

/**
 * Tells the browser whether a control is valid, so that every way of sending its form respects it, and the customer what
 * is wrong: not before the control was left or the form sent, then with every change.
 */
export function useValidity(control: RefObject<Control | null>, { validate, errorText }: ValidityProps) {
  const [complaint, setComplaint] = useState('')
  const [complains, setComplains] = useState(false)
  const id = useId()

  const check = () => {
    const found = validate?.(control.current!.value) ?? ''
    control.current!.setCustomValidity(found)
    setComplaint(found)
  }
  useLayoutEffect(check)

  const message = errorText || (complains ? complaint : '')
  return {
    check,
    complain: () => setComplains(true),
    frame: { message, messageId: id },
    props: {
      'aria-invalid': message !== '',
      'aria-describedby': message ? id : undefined,
      onInvalid: (event: FormEvent) => {
        // Instead of the browser's own bubble.
        event.preventDefault()
        setComplains(true)
      },
    },
  }
}
