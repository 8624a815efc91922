import { expect, test } from 'vitest'
import { BestMatchAnswer, BestMatchResponse, BestMatchResponsesRequest } from './questionnaire.ts'
import { testRoundTrips } from './test-round-trip.ts'

const question = {
  id: 1,
  title: 'What would you like clarity on?',
  subTitle: null,
  type: 'single-choice-list',
  templateName: 'Topics',
  label: 'topics',
  optional: false,
  dependsOnQuestionId: null,
  options: [
    {
      optionId: 7,
      title: 'Love',
      icon: 'love',
      position: 0,
      showIfOptionIdSelected: null,
      showResultsOption: false,
    },
  ],
  questions: null,
  answers: null,
}
const name = { ...question, id: 5, type: 'input', templateName: 'Name', label: 'name', options: null }

testRoundTrips({
  'a questionnaire with a page to type on': [
    BestMatchResponse,
    { setId: 1, data: [question, { ...name, id: 4, questions: [name] }] },
  ],
  'answers handed in': [
    BestMatchResponsesRequest,
    { setId: 1, uid: '1042', data: [{ questionId: 1, optionId: 7, value: null }] },
  ],
})

test('a question holds its answers, which hold the question', () => {
  const [page] = BestMatchResponse.fromJson({ setId: 1, data: [question] }).data
  const answered = page!.with({ answers: [new BestMatchAnswer({ bestMatchQuestion: page!, answer: '7' })] })
  expect(BestMatchResponse.fromJson({ setId: 1, data: [answered.toJson()] }).data[0]!.equals(answered)).toBe(true)
})

test('a kind of question that nobody knows yet is a choice', () => {
  const { data } = BestMatchResponse.fromJson({ setId: 1, data: [{ ...question, type: 'Input' }] })
  expect(data[0]!.type).toBe('singleChoiceList')
})
