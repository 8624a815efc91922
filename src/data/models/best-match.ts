import { int, list, optional, record, text } from '#core/values/index.ts'

class BestMatchResult extends record('BestMatchResult', {
  id: int,
  questionId: int,
  optionId: int,
  value: optional(text),
  position: optional(int),
  label: text,
  answer: optional(text),
}) {}

/** The answers that the customer handed in last. */
export class BestMatchResultResponse extends record('BestMatchResultResponse', {
  id: optional(int),
  setId: optional(int),
  uid: optional(text),
  token: optional(text),
  createdDate: optional(text),
  data: optional(list(BestMatchResult)),
}) {
  /** The first one under a label, however that is written. What was typed is its `value`, what was picked only an `answer`. */
  answerTo(label: string) {
    return this.data?.find((each) => each.label.trim().toLowerCase() === label)
  }
}
