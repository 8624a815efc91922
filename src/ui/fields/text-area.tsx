import { useId } from 'react'
import style from './field-frame.module.css'
import { FieldFrame } from './field-frame.tsx'
import { useOccludedArea } from './occluded-area.tsx'
import areaStyle from './text-area.module.css'
import { useGrowth } from './use-growth.ts'
import { type TextProps, useText } from './use-text.ts'

interface Props extends Omit<TextProps, 'format' | 'count' | 'enterKey'> {
  label: string
  name?: string
  hint?: string
  /** Nothing goes in beyond this many characters. */
  longest: number
}

/** Text of several lines, which grows with it. What customers write at such length is in no recording of the screen. */
export function TextArea({ label, name, hint, longest, ...rest }: Props & Pick<TextProps, 'count'>) {
  const id = useId()
  const { control, frame, field } = useText<HTMLTextAreaElement>(rest)
  useGrowth(control)
  useOccludedArea(control)
  return (
    <FieldFrame look="thin" label={label} floats {...frame} controlId={id}>
      <textarea
        {...field}
        id={id}
        className={`${style.control} ${areaStyle.area}`}
        name={name}
        placeholder={hint}
        maxLength={longest}
      />
    </FieldFrame>
  )
}

const longestComment = 700

/** What the customer has to say about a session, with a count of its characters. */
export const CommentField = (props: Omit<Props, 'longest'>) => (
  <TextArea {...props} longest={longestComment} count={(text) => `${text.length}/${longestComment}`} />
)
