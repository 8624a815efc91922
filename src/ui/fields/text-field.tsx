import { type InputHTMLAttributes, useId } from 'react'
import style from './field-frame.module.css'
import { FieldFrame, type FrameProps } from './field-frame.tsx'
import { useOccludedArea } from './occluded-area.tsx'
import { type TextProps, useText } from './use-text.ts'

export interface TextFieldProps extends TextProps, FrameProps {
  /** The key of the text among the values that the form hands out. */
  name?: string
  /** Shown while the label floats above an empty field. */
  hint?: string
  /** Stands below the field while nothing is wrong with it. */
  help?: string
  disabled?: boolean
  /** Never shown in a session recording. */
  isSecret?: boolean
  /** What phone keyboards and password managers want to know. */
  input?: Pick<
    InputHTMLAttributes<HTMLInputElement>,
    'type' | 'inputMode' | 'autoComplete' | 'autoCapitalize' | 'autoCorrect' | 'spellCheck' | 'maxLength' | 'className'
  >
}

/** A line of text. Fields of a certain kind are built on it. */
export function TextField(props: TextFieldProps) {
  const { name, hint = ' ', disabled, isSecret = false, input } = props
  const id = useId()
  const { control, frame, field } = useText<HTMLInputElement>(props)
  useOccludedArea(control, isSecret)
  return (
    <FieldFrame {...props} {...frame} controlId={id}>
      <input
        type="text"
        {...input}
        {...field}
        id={id}
        className={`${style.control} ${input?.className ?? ''}`}
        name={name}
        placeholder={hint}
        disabled={disabled}
      />
    </FieldFrame>
  )
}
