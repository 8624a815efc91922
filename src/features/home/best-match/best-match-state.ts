import type { OneShot } from '#core/controller/index.ts'
import type { BestMatchQuestion, BestMatchQuestionOption } from '#data/models/questionnaire.ts'
import { type BirthDateEntry, noBirthDate } from './birth-date-entry.ts'

export interface BestMatchState {
  /** What to expect, before the first question. */
  readonly showInitialPage: boolean
  /** The questions are on their way, or the answers are. */
  readonly isLoading: boolean
  readonly hasError: boolean
  /** With the answers given so far. */
  readonly questions: readonly BestMatchQuestion[]
  readonly currentQuestionIndex: number
  readonly setId: number
  readonly selectedTopicId: number | null
  readonly selectedTopicTitle: string
  readonly name: string
  readonly birthDate: BirthDateEntry
  readonly onSuccess?: OneShot<{ readonly token: string; readonly title: string }>
}

export const initialState: BestMatchState = {
  showInitialPage: true,
  isLoading: false,
  hasError: false,
  questions: [],
  currentQuestionIndex: 0,
  setId: 1,
  selectedTopicId: null,
  selectedTopicTitle: '',
  name: '',
  birthDate: noBirthDate,
}

/** Each answer names its question: a second tap must not answer the next one. */
export type BestMatchEvent =
  | { type: 'opened' }
  | { type: 'started' }
  | { type: 'load' }
  | { type: 'optionChosen'; question: BestMatchQuestion; option: BestMatchQuestionOption }
  | { type: 'detailsEntered'; question: BestMatchQuestion; name: string; birthDate: BirthDateEntry }
  | { type: 'questionSkipped'; question: BestMatchQuestion }
  | { type: 'submit' }
  | { type: 'back' }
  | { type: 'learnMoreClicked' }
  | { type: 'skipClicked' }

/** The option that a question was answered with. */
const chosenOption = ({ options, answers }: BestMatchQuestion) =>
  options?.find(({ optionId }) => String(optionId) === answers?.[0]?.answer)

/** Such as "Love + Tarot". */
export function resultsTitle(questions: readonly BestMatchQuestion[]): string {
  const titles = ['Topics', 'Skills'].map((name) => {
    const question = questions.find(({ templateName }) => templateName === name)
    return question && chosenOption(question)?.title
  })
  return titles.filter(Boolean).join(' + ')
}

export const isBirthday = ({ title }: BestMatchQuestion) => title.toLowerCase().includes('birthday')
