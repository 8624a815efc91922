import { Hono } from 'hono'
import { agreed } from '../settings.ts'
import { bodyOf } from '../wire.ts'

/** Mistakes that the stand-in knows. */
const corrections: readonly (readonly [RegExp, string])[] = [
  [/\bi\b/g, 'I'],
  [/\bteh\b/g, 'the'],
  [/\bcant\b/g, "can't"],
  [/\bhe dont\b/g, "he doesn't"],
  [/\bdont\b/g, "don't"],
  [/\brecieve/g, 'receive'],
  [/\balot\b/g, 'a lot'],
  [/\bwich\b/g, 'which'],
]

/** Completes texts. The app asks it for what a customer writes, without mistakes. */
export const textCompletions = () =>
  new Hono().post('/sandbox/completions/v1/completions', async ({ req, json }) => {
    if (req.header('authorization') !== `Bearer ${agreed.completionsKey}`)
      return json({ error: { message: 'Incorrect API key provided.' } }, 401)
    const { prompt, max_tokens } = await bodyOf(req, { model: 'string', prompt: 'string', max_tokens: 'number' })
    const written = prompt.split('###Text:')[1] ?? ''
    const corrected = corrections.reduce((text, [mistake, right]) => text.replace(mistake, right), written)
    const text = `\n\nCorrect Text: ${corrected === written ? '' : corrected}`
    // The real service counts in pieces of some four letters.
    const isCutOff = text.length / 4 > max_tokens
    return json({ choices: [{ text, index: 0, finish_reason: isCutOff ? 'length' : 'stop' }] })
  })
