/** The questions for the best match, and what an answer says about the advisors who fit. */

export interface Trait {
  topicId?: number
  skill?: number
  tool?: number
}

interface Option {
  optionId: number
  title: string
  showIfOptionIdSelected?: number
  showResultsOption?: boolean
  trait?: Trait
}

interface Question {
  id: number
  title: string
  subTitle?: string
  type: 'single-choice-list' | 'question-list' | 'input'
  templateName: string
  label: string
  optional?: boolean
  options?: readonly Option[]
  questions?: readonly Question[]
}

const [love, work, path, spirit] = [101, 102, 103, 104]

const asked = (topic: number, first: number, titles: readonly string[]): Option[] =>
  titles.map((title, i) => ({ optionId: first + i, title, showIfOptionIdSelected: topic }))

const field = (id: number, title: string, label: string): Question => ({
  id,
  title,
  type: 'input',
  templateName: 'Input',
  label,
  optional: true,
})

export const setId = 1

export const questions: readonly Question[] = [
  {
    id: 1,
    title: 'What would you like to talk about?',
    type: 'single-choice-list',
    templateName: 'Topics',
    label: 'topics',
    options: [
      { optionId: love, title: 'Love', trait: { topicId: 635 } },
      { optionId: work, title: 'Work & Money', trait: { topicId: 705 } },
      { optionId: path, title: 'My Life Path', trait: { topicId: 636 } },
      { optionId: spirit, title: 'Loved Ones Lost', trait: { topicId: 754 } },
    ],
  },
  {
    id: 2,
    title: 'Which way of reading speaks to you?',
    subTitle: 'Not sure what they are?',
    type: 'single-choice-list',
    templateName: 'Skills',
    label: 'skills',
    options: [
      { optionId: 201, title: 'Tarot', trait: { tool: 1 } },
      { optionId: 202, title: 'Clairvoyant', trait: { skill: 12 } },
      { optionId: 203, title: 'Empath', trait: { skill: 14 } },
      { optionId: 204, title: 'Medium', trait: { skill: 17 } },
      { optionId: 205, title: 'Dreams', trait: { skill: 13 } },
      { optionId: 206, title: 'Surprise Me', showResultsOption: true },
    ],
  },
  {
    id: 3,
    title: 'Have you ever had a reading?',
    type: 'single-choice-list',
    templateName: 'Experience',
    label: 'experience',
    options: [
      { optionId: 301, title: 'Yes' },
      { optionId: 302, title: 'No' },
    ],
  },
  {
    id: 4,
    title: 'What is your question about <Substitute/>?',
    type: 'question-list',
    templateName: 'Questions',
    label: 'popularquestions',
    options: [
      ...asked(love, 401, ['Will we find each other again?', 'Is this the one?', 'When will I meet somebody?']),
      ...asked(work, 411, ['Is it time for another job?', 'Will my money worries end?', 'Should I start on my own?']),
      ...asked(path, 421, ['What am I here for?', 'Which way should I go?', 'What holds me back?']),
      ...asked(spirit, 431, ['Are they at peace?', 'Do they have a message for me?', 'Do they forgive me?']),
    ],
  },
  {
    id: 8,
    title: 'Tell your advisor a little about you',
    type: 'question-list',
    templateName: 'Details',
    label: 'details',
    optional: true,
    questions: [field(81, 'First Name', 'name'), field(82, 'Birthday', 'birthday')],
  },
]

export const allQuestions = questions.flatMap((question) => [question, ...(question.questions ?? [])])

export const ownQuestion = 'I want to ask my own question'

/** As the service words a question: nothing is left out. */
export const formOf = ({ subTitle, optional, options, questions, ...question }: Question): object => ({
  ...question,
  subTitle: subTitle ?? null,
  optional: optional ?? false,
  dependsOnQuestionId: null,
  options: options?.map(({ trait, ...option }, position) => ({
    icon: null,
    position,
    showIfOptionIdSelected: null,
    showResultsOption: false,
    ...option,
  })),
  questions: questions?.map(formOf),
  answers: [],
})
