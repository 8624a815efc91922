import cancel from '@material-symbols/svg-400/rounded/close.svg?raw'
import search from '@material-symbols/svg-400/rounded/search.svg?raw'
import { type FormEvent, type Ref, useImperativeHandle, useRef } from 'react'
import { Icon } from '#ui/controls/icon.tsx'
import { closeScreenKeyboard } from '#ui/touch/keyboard.ts'
import { EndButton } from './end-button.tsx'
import style from './search-field.module.css'
import { type FieldHandle, useText } from './use-text.ts'

interface Props {
  ref?: Ref<FieldHandle>
  /** Says what is searched, also as the hint in the empty field. */
  label: string
  initialText?: string
  onChange?(text: string): void
  /** The keyboard's search key. */
  onSearch?(text: string): void
  /** Called after the customer emptied the field with its button. */
  onClear?(): void
}

export function SearchField({ ref, label, initialText, onChange, onSearch, onClear }: Props) {
  const handle = useRef<FieldHandle>(null)
  const { field } = useText<HTMLInputElement>({ ref: handle, initialText, onChange, enterKey: 'search' })
  // After the field's own handle is there.
  useImperativeHandle(ref, () => handle.current!)
  const submit = (event: FormEvent) => {
    event.preventDefault()
    closeScreenKeyboard()
    onSearch?.(handle.current!.text)
  }
  const clear = () => {
    handle.current!.clear()
    handle.current!.focus()
    onClear?.()
  }
  return (
    <search>
      <form className={style.field} onSubmit={submit}>
        <Icon svg={search} />
        <input {...field} className={style.input} aria-label={label} placeholder={label} autoComplete="off" />
        <EndButton icon={cancel} label="Clear" onClick={clear} />
      </form>
    </search>
  )
}
