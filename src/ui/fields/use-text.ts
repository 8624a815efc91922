import {
  type KeyboardEvent,
  type Ref,
  type SyntheticEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { hasScreenKeyboard } from '#ui/touch/keyboard.ts'
import type { TextFormat } from './text-format.ts'
import { useSightAboveKeyboard } from './use-sight-above-keyboard.ts'
import { useValidity, type ValidityProps } from './use-validity.ts'

type TextControl = HTMLInputElement | HTMLTextAreaElement

/** For a screen that has to write into a field, or to lead the customer there. */
export interface FieldHandle {
  readonly text: string
  /** Replaces the text without reporting it. */
  setText(text: string): void
  /** Empties the field as if the customer had. */
  clear(): void
  /** Says what is wrong with the text, though the customer hasn't been there. */
  complain(): void
  focus(): void
}

export interface TextProps extends ValidityProps {
  ref?: Ref<FieldHandle>
  /** What the field starts with. One that comes later counts as long as the customer hasn't typed. */
  initialText?: string
  format?: TextFormat
  /** What stands below the field for a text, such as "12/16". */
  count?(text: string): string
  onChange?(text: string): void
  onEnter?(): void
  onLeave?(text: string): void
  /** Names the keyboard's action key. "next" also leads an on-screen keyboard to the next field instead of sending. */
  enterKey?: 'next' | 'done' | 'search' | 'send'
}

/** The text of a field lives in the document alone: a caret survives neither late states nor a second owner. */
export function useText<Control extends TextControl>({
  ref,
  initialText = '',
  format,
  count,
  onChange,
  onEnter,
  onLeave,
  enterKey,
  ...rules
}: TextProps) {
  const control = useRef<Control>(null)
  useSightAboveKeyboard(control)
  const text = useRef('')
  /** The same without what a keyboard is still composing, all of which is one edit. */
  const settled = useRef('')
  const isTyped = useRef(false)
  const { check, complain, frame, props } = useValidity(control, rules)
  const [counted, setCounted] = useState(count?.(''))

  const show = (next: string, caret?: number) => {
    const field = control.current!
    if (field.value === next) return
    field.value = next
    if (caret !== undefined) field.setSelectionRange(caret, caret)
  }
  const settle = () => {
    text.current = control.current!.value
    check()
    setCounted(count?.(text.current))
  }
  const write = (next: string) => {
    show(format?.({ text: next, caret: next.length }, '')?.text ?? next)
    settled.current = control.current!.value
    settle()
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: only another text is news
  useLayoutEffect(() => {
    if (!isTyped.current) write(initialText)
  }, [initialText])

  useImperativeHandle(ref, () => ({
    get text() {
      return control.current!.value
    },
    setText: write,
    clear() {
      isTyped.current = true
      write('')
      onChange?.('')
    },
    complain,
    focus: () => control.current!.focus(),
  }))

  const take = (event: SyntheticEvent<Control>) => {
    const { nativeEvent, currentTarget: field } = event
    const { isComposing, inputType } = nativeEvent as InputEvent
    isTyped.current = true
    // A keyboard that is still composing a word loses it when somebody else writes into the field.
    if (format && !isComposing) {
      const before = settled.current
      const caret = field.selectionStart ?? field.value.length
      const deletes = inputType?.startsWith('delete')
        ? inputType.endsWith('Forward')
          ? 'behind'
          : 'before'
        : undefined
      const taken = format({ text: field.value, caret, deletes }, before)
      // What follows the caret is never part of an edit, so a refused one leaves it where it began.
      if (taken) show(taken.text, taken.caret)
      else show(before, before.length - (field.value.length - caret))
    }
    if (!isComposing) settled.current = field.value
    if (field.value === text.current) return
    settle()
    onChange?.(field.value)
  }

  return {
    control,
    frame: { ...frame, count: counted },
    field: {
      ...props,
      ref: control,
      enterKeyHint: enterKey,
      onChange: take,
      onCompositionEnd: take,
      onFocus: () => onEnter?.(),
      onBlur: () => {
        if (isTyped.current) complain()
        onLeave?.(control.current!.value)
      },
      onKeyDown: (event: KeyboardEvent<Control>) => {
        // On a keyboard of one's own, Enter sends the form, whatever the field says.
        if (event.key === 'Enter' && enterKey === 'next' && hasScreenKeyboard()) focusNext(event)
      },
    },
  }
}

function focusNext(event: KeyboardEvent<TextControl>) {
  const fields = [...(event.currentTarget.form?.elements ?? [])].filter((each) =>
    each.matches(':is(input, select, textarea):enabled:not([tabindex="-1"])'),
  ) as HTMLElement[]
  const next = fields[fields.indexOf(event.currentTarget) + 1]
  if (!next) return
  event.preventDefault()
  next.focus()
}
