import { State, States } from '#ui/gallery/states.tsx'
import { CommentField, TextArea } from './text-area.tsx'

export default function TextAreaStates() {
  return (
    <States>
      <State name="A comment">
        <CommentField label="Comments" hint="Please provide as much information as possible about the issue." />
        <CommentField label="Feedback" initialText={'She saw what I needed.\nThank you!'} />
      </State>
      <State name="A letter">
        <TextArea label="Message" hint="Enter Message" longest={9000} />
      </State>
    </States>
  )
}
