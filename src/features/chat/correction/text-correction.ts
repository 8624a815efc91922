import type { ApiClient } from '#core/network/index.ts'
import { key, list, optional, record, text } from '#core/values/index.ts'
import type { AIConfig } from '#data/models/app-config.ts'

class Choice extends record('Choice', { text, finishReason: key('finish_reason', optional(text)) }) {}
class Completions extends record('Completions', { choices: list(Choice) }) {}

const promptFor = (written: string) =>
  `Given a text provided with "Text:", 
${' '.repeat(23)}Return the proper grammatical text if text is not proper, 
${' '.repeat(23)}otherwise return an empty string, both in "Correct Text:"###Text:${written}`

/** Asks an outside service for the same text without its mistakes. What customers write stays out of every log. */
export class TextCorrection {
  constructor(
    private readonly api: ApiClient,
    private readonly settings: AIConfig,
  ) {}

  /** A deployment decides by giving a key whether private lines go to an outsider. */
  get isEnabled() {
    return this.settings.apiKey !== ''
  }

  /** The corrected text, or an empty one where there is nothing to correct. */
  async correctText(written: string): Promise<string> {
    const { apiKey, model, temperature } = this.settings
    const request = {
      ...{ model, prompt: promptFor(written), max_tokens: written.length, temperature },
      ...{ top_p: 1, n: 1, echo: false, stop: '###' },
    }
    const headers = { authorization: `Bearer ${apiKey}` }
    const { choices } = await this.api.post('v1/completions', request, Completions, { headers })
    // One that was cut off would take the end of the customer's text.
    if (!choices[0] || choices[0].finishReason === 'length') return ''
    return choices[0].text.split('Correct Text: ')[1]?.trim() ?? ''
  }
}
