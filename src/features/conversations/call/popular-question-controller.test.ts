import { expect, test } from 'vitest'
import { conversationMarketplace } from '../test-conversations.ts'
import { popularQuestionController } from './popular-question-controller.ts'

test('whoever waits for a call reads the question that they have picked in the quiz', async () => {
  const market = conversationMarketplace()
  const { id } = await market.signIn()
  const picked = { questionId: 4, optionId: 402, value: null }
  await market.api.post('v2/best-match/responses', { setId: 1, uid: String(id), data: [picked] })
  const controller = market.services.get(popularQuestionController, await market.findAdvisor('available'))
  await controller.handled({ type: 'load' })
  expect(controller.state.bestMatchQuestion).toBe('Is this the one?')
})
