import { expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { ApiClient } from '#core/network/index.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { AIConfig } from '#data/models/app-config.ts'
import { TextCorrection } from './text-correction.ts'
import { TextCorrectionController } from './text-correction-controller.ts'

const call = 'POST /sandbox/completions/*'

function begin(apiKey = 'local-text-assist-key') {
  const marketplace = new TestMarketplace()
  const api = new ApiClient('http://localhost/sandbox/completions/', marketplace)
  const correction = new TextCorrection(api, new AIConfig({ apiKey, model: 'proofreader', temperature: 0.2 }))
  return { marketplace, correction }
}

test.each([
  [{ text: ' Correct Text: He writes.\n' }, 'He writes.'],
  [{ text: 'Correct Text: One Correct Text: Two' }, 'One'],
  [{ text: 'He writes.' }, ''],
  [{ text: 'Correct Text: He wri', finish_reason: 'length' }, ''],
])('of %o the app takes “%s”', async (choice, corrected) => {
  const { marketplace, correction } = begin()
  marketplace.control.disturb(call, { answer: 200, body: { choices: [choice] } })
  expect(await correction.correctText('he write')).toBe(corrected)
})

test('a text is looked at once it rests, once, and only where a deployment wants it', async () => {
  const { marketplace, correction } = begin()
  const controller = new TextCorrectionController(correction, marketplace.clock)
  const write = async (text: string) => {
    controller.add({ type: 'textChanged', text })
    await settled()
    await marketplace.clock.advance(1500)
  }
  for (const text of ['i wait', 'i wait for', 'i wait for teh']) await write(text)
  expect(controller.state.correctedMessage).toBe('')
  await write('i wait for teh answer')
  await marketplace.clock.advance(500)
  const found = { text: 'i wait for teh answer', correctedMessage: 'I wait for the answer' }
  await expect.poll(() => controller.state).toEqual(found)
  marketplace.control.disturb(call, { answer: 500 })
  await write('i wait for teh answer')
  await marketplace.clock.advance(500)
  expect(controller.state).toEqual(found)
  expect(begin('').correction.isEnabled).toBe(false)
})
