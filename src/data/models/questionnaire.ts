import { enumeration, flag, int, type Kind, list, model, optional, record, text } from '#core/values/index.ts'

/** How a question is answered: by a tile, by a line of a list, or by typing. */
const BestMatchQuestionType = enumeration('BestMatchQuestionType', {
  singleChoiceList: 'single-choice-list',
  questionList: 'question-list',
  input: 'input',
})

export class BestMatchQuestionOption extends record('BestMatchQuestionOption', {
  optionId: int,
  title: text,
  icon: optional(text),
  position: optional(int),
  /** Offered only to those who chose this topic. */
  showIfOptionIdSelected: optional(int),
  /** Ends the questionnaire at once. */
  showResultsOption: flag,
}) {}

const questions: Kind<readonly BestMatchQuestion[]> = list(model(() => BestMatchQuestion))
const answers: Kind<readonly BestMatchAnswer[]> = list(model(() => BestMatchAnswer))

/** A page of the questionnaire, with the answers given so far. */
export class BestMatchQuestion extends record('BestMatchQuestion', {
  id: int,
  title: text,
  subTitle: optional(text),
  type: BestMatchQuestionType.orElse('singleChoiceList'),
  templateName: text,
  label: text,
  optional: flag,
  dependsOnQuestionId: optional(int),
  options: optional(list(BestMatchQuestionOption)),
  /** One for each field of a page to type on. */
  questions: optional(questions),
  answers: optional(answers),
}) {}

/** The id of the chosen option, or what was typed. */
export class BestMatchAnswer extends record('BestMatchAnswer', {
  bestMatchQuestion: BestMatchQuestion,
  answer: optional(text),
}) {}

/** The questionnaire. */
export class BestMatchResponse extends record('BestMatchResponse', {
  setId: int,
  data: list(BestMatchQuestion),
}) {}

export class BestMatchResponseItem extends record('BestMatchResponseItem', {
  questionId: int,
  optionId: int,
  value: optional(text),
}) {}

/** The answers, as they are handed in. `uid` is the customer's id. */
export class BestMatchResponsesRequest extends record('BestMatchResponsesRequest', {
  setId: int,
  uid: optional(text),
  data: list(BestMatchResponseItem),
}) {}
