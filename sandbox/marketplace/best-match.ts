import { Hono } from 'hono'
import type { Advisor } from '../advisors/advisor.ts'
import { cardOf } from '../advisors/listing-forms.ts'
import { Dice } from '../dice.ts'
import { bodyOf, fieldsOf, refusal } from '../wire.ts'
import type { Ledger } from './ledger.ts'
import { allQuestions, formOf, ownQuestion, questions, setId, type Trait } from './quiz.ts'
import type { Answer } from './records.ts'

/** Finds the advisors who fit what somebody has answered to a few questions. */
export function bestMatch({ advisors }: Ledger) {
  const { all, attendance, world } = advisors
  const answersByToken = new Map<string, readonly Answer[]>()

  function matches(token: string): Advisor[] {
    const answers = answersByToken.get(token)
    if (!answers) throw refusal(404, { message: 'Nobody has answered that.' })
    const traits = answers.flatMap(({ optionId }) => optionOf(optionId)?.trait ?? [])
    const dice = new Dice(token)
    // They can all be reached in both ways, and make the start cheaper.
    const fitting = dice
      .shuffle(all.filter(({ isChatEnabled, optedIntoOffers }) => isChatEnabled && optedIntoOffers))
      .map((advisor) => ({ advisor, merit: meritOf(advisor, traits) + Number(attendance.isReachable(advisor)) / 2 }))
      .sort((a, b) => b.merit - a.merit)
      .map(({ advisor }) => advisor)
    const filmed = fitting.filter(({ video }) => video).slice(0, 3)
    const others = fitting.filter(({ video }) => !video).slice(0, dice.between(4, 9))
    // Each page shows somebody with a video, as long as there are any.
    return filmed.flatMap((advisor, i) => [advisor, ...others.splice(0, i < 2 ? 2 : others.length)])
  }

  return new Hono()
    .get('/api/v2/best-match/questions', ({ req, json }) => {
      if (req.query('set') !== String(setId)) throw refusal(404, { message: 'There is no such set.' })
      return json({ setId, data: questions.map(formOf) })
    })

    .post('/api/v2/best-match/responses', async ({ req, json }) => {
      const { setId: set, uid, data } = await bodyOf(req, { setId: 'number', uid: 'string?', data: 'object' })
      const customer = world.customerOf(req.raw)
      if ((uid ?? null) !== (customer ? String(customer.id) : null))
        throw refusal(403, { message: 'Not your answers.' })
      if (set !== setId || !Array.isArray(data)) throw refusal(400, { message: 'Answers to what?' })
      const answers = data.map((item: unknown) => {
        const { questionId, optionId, value } = fieldsOf(item, {
          questionId: 'number',
          optionId: 'number',
          value: 'string?',
        })
        const question = allQuestions.find(({ id }) => id === questionId)
        if (!question || (optionId !== 0 && !question.options?.some((option) => option.optionId === optionId)))
          throw refusal(400, { message: `Nobody has asked for ${optionId} in ${questionId}.` })
        return { questionId, optionId, value: value ?? null }
      })
      const token = `match-${crypto.randomUUID()}`
      answersByToken.set(token, answers)
      if (customer) customer.answers = answers
      return json({ token })
    })

    .get('/api/v2/best-match/recent-response', ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.query('uid') ?? '')
      if (customer.answers.length === 0) throw refusal(404, { message: 'No answers yet.' })
      const data = customer.answers.map((answer, i) => {
        const { questionId, optionId, value } = answer
        const question = allQuestions.find(({ id }) => id === questionId)!
        const text = value ?? optionOf(optionId)?.title ?? (question.options ? ownQuestion : null)
        return { id: i + 1, questionId, optionId, value, position: i, label: question.label, answer: text }
      })
      return json({ id: 1, setId, uid: String(customer.id), token: null, createdDate: null, data })
    })

    .get('/api/v2/best-match/listings', ({ req, json }) => {
      const { token = '', pageNumber = '0', limit = '3' } = req.query()
      const found = matches(token)
      const from = Number(pageNumber) * Number(limit)
      const data = found.slice(from, from + Number(limit)).map((advisor) => cardOf(advisors, req.raw, advisor))
      return json({ data, limit: Number(limit), pageNumber: Number(pageNumber), total_count: found.length })
    })
}

const optionOf = (optionId: number) =>
  questions.flatMap(({ options }) => options ?? []).find((option) => option.optionId === optionId)

/** How many of the wishes an advisor fulfils. */
const meritOf = (advisor: Advisor, traits: readonly Trait[]) =>
  traits.filter(
    ({ topicId, skill, tool }) =>
      advisor.topic.id === topicId ||
      (skill !== undefined && advisor.skills.includes(skill)) ||
      (tool !== undefined && advisor.tools.includes(tool)),
  ).length
