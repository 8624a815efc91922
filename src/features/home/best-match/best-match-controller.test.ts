import { beforeEach, expect, test } from 'vitest'
import { storedUser } from '#data/customer/stored-user.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { userAccounts } from '#data/customer/user-accounts.ts'
import { type BestMatchController, bestMatchController } from './best-match-controller.ts'
import { noBirthDate } from './birth-date-entry.ts'
import { registerBestMatch } from './register.ts'

let market: ReturnType<typeof customerMarketplace>

beforeEach(() => {
  market = customerMarketplace()
  market.services.load(registerBestMatch)
})

async function open(email?: string) {
  if (email) await market.signIn(email)
  const quiz = market.services.get(bestMatchController)
  quiz.add({ type: 'opened' })
  await quiz.handled({ type: 'started' })
  await expect.poll(() => asked(quiz), { interval: 1 }).toBeDefined()
  return quiz
}
const asked = ({ state }: BestMatchController) => state.questions[state.currentQuestionIndex]

function choose(quiz: BestMatchController, title: string) {
  const question = asked(quiz)!
  return quiz.handled({
    type: 'optionChosen',
    question,
    option: question.options!.find((each) => each.title === title)!,
  })
}
async function answerAll(quiz: BestMatchController) {
  for (const title of ['Love', 'Tarot', 'Yes', 'Is this the one?']) await choose(quiz, title)
}
const viewed = () =>
  market.events.filter(([name]) => name === 'Best Match - Question Viewed').map(([, values]) => values!.question_id)
const recentAnswers = async () => {
  const { services } = market
  const recent = await services.get(userAccounts).fetchRecentBestMatch(await services.get(storedUser).getStoredUserId())
  return recent?.data?.map(({ answer }) => answer)
}

test('answers lead to matches, and what the customer tells of themselves to their account', async () => {
  const quiz = await open('greta@example.com')
  await answerAll(quiz)
  const birthDate = { month: '3', day: '05', year: '1990' }
  await quiz.handled({ type: 'detailsEntered', question: asked(quiz)!, name: 'Greta', birthDate })
  expect(quiz.state.onSuccess?.take()).toMatchObject({ title: 'Love + Tarot', token: expect.stringContaining('match') })
  expect(await recentAnswers()).toEqual(['Love', 'Tarot', 'Yes', 'Is this the one?', 'Greta', '03/05/1990'])
  const user = market.services.get(storedUser)
  await expect
    .poll(async () => user.getStoredUser(), { interval: 5 })
    .toMatchObject({ firstName: 'Greta', birthDate: expect.stringContaining('1990-03-05') })
  expect(viewed()).toEqual(['1', '2', '3', '4', '5', '6'])
})

test('a second tap answers no other question, and the way back keeps the answers before it', async () => {
  const quiz = await open()
  const question = asked(quiz)!
  const option = question.options![0]!
  quiz.add({ type: 'optionChosen', question, option })
  await quiz.handled({ type: 'optionChosen', question, option })
  expect(quiz.state.currentQuestionIndex).toBe(1)
  await choose(quiz, 'Tarot')
  await quiz.handled({ type: 'back' })
  expect(quiz.state.questions.map(({ answers }) => answers?.length)).toEqual([1, 0, 0, 0, 0])
  expect(viewed().at(-1)).toBe('2')
  await quiz.handled({ type: 'back' })
  await quiz.handled({ type: 'back' })
  expect(quiz.state.showInitialPage).toBe(true)
})

test('a lost connection loses no answer', async () => {
  market.control.disturb('GET /api/v2/best-match/*', { answer: 500, times: 1 })
  const quiz = market.services.get(bestMatchController)
  await quiz.handled({ type: 'started' })
  await expect.poll(() => quiz.state.hasError, { interval: 1 }).toBe(true)
  await quiz.handled({ type: 'back' })
  expect(quiz.state).toMatchObject({ showInitialPage: true, hasError: false })
  await quiz.handled({ type: 'load' })
  await answerAll(quiz)

  market.control.disturb('POST /api/v2/best-match/*', { answer: 500, times: 2 })
  await quiz.handled({ type: 'questionSkipped', question: asked(quiz)! })
  expect(quiz.state).toMatchObject({ hasError: true, isLoading: false, currentQuestionIndex: 4 })
  await quiz.handled({ type: 'back' })
  expect(quiz.state).toMatchObject({ hasError: false, currentQuestionIndex: 4 })
  await quiz.handled({ type: 'submit' })
  await quiz.handled({ type: 'submit' })
  expect(quiz.state.onSuccess?.take()?.title).toBe('Love + Tarot')
})

test('answers whose reply gets lost lead to matches within seconds', async () => {
  market.control.disturb('POST /api/v2/best-match/*', { answer: 'lost', times: 1 })
  const quiz = await open()
  await answerAll(quiz)
  void quiz.handled({ type: 'questionSkipped', question: asked(quiz)! })
  const begin = market.clock.now()
  const isThereLater = () => market.clock.advance(1_000).then(() => !!quiz.state.onSuccess)
  await expect.poll(isThereLater, { timeout: 5_000 }).toBe(true)
  expect(market.clock.now() - begin).toBeLessThan(20_000)
})

test('who rather says nothing of themselves isn’t named by what they had typed', async () => {
  const quiz = await open('greta@example.com')
  await answerAll(quiz)
  market.control.disturb('POST /api/v2/best-match/*', { answer: 500, times: 1 })
  await quiz.handled({ type: 'detailsEntered', question: asked(quiz)!, name: 'Greta', birthDate: noBirthDate })
  await quiz.handled({ type: 'back' })
  await quiz.handled({ type: 'questionSkipped', question: asked(quiz)! })
  expect(quiz.state.onSuccess?.take()).toBeDefined()
  expect(await recentAnswers()).toEqual(['Love', 'Tarot', 'Yes', 'Is this the one?'])
})

test('one option ends the questions at once, and a refused account keeps nobody from the results', async () => {
  const quiz = await open('customer@example.com')
  market.control.disturb('PUT /api/user/*', { answer: 422 })
  await choose(quiz, 'Love')
  await choose(quiz, 'Surprise Me')
  expect(quiz.state.onSuccess?.take()?.title).toBe('Love')
  expect(quiz.state.currentQuestionIndex).toBe(1)
  expect(await recentAnswers()).toEqual(['Love'])
})
