import { type Clock, latest, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { Debouncer } from '#core/timing/index.ts'
import type { TextCorrection } from './text-correction.ts'

interface ChatAutoCorrectState {
  /** What was asked about: a correction fits no other text. */
  readonly text: string
  readonly correctedMessage: string
}

type TextCorrectionEvent = { type: 'textChanged'; text: string } | { type: 'correctionRequested'; text: string }

const rest = 2_000
const fewestWords = 3

/** Looks at what the customer writes once they rest, and proposes the same without mistakes. */
export class TextCorrectionController extends ScreenController<TextCorrectionEvent, ChatAutoCorrectState> {
  constructor(correction: TextCorrection, clock: Clock) {
    super({ text: '', correctedMessage: '' }, clock)
    const keys = this.lifetime.own(new Debouncer(rest, clock))
    const asked = new Set<string>()
    this.handle({
      textChanged: ({ text }) => {
        keys.cancel()
        if (!correction.isEnabled || asked.has(text) || text.trim().split(/\s+/).length < fewestWords) return
        keys.run(() => this.add({ type: 'correctionRequested', text }))
      },
      correctionRequested: latest(async ({ text }, emit) => {
        asked.add(text)
        // Nobody waits for it, and nobody misses one that fails.
        const correctedMessage = await correction.correctText(text).catch(() => '')
        asked.add(correctedMessage)
        emit({ text, correctedMessage })
      }),
    })
  }
}

export const textCorrectionController = new Token<TextCorrectionController>('TextCorrectionController')
