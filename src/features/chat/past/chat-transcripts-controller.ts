import type { Analytics } from '#core/analytics/index.ts'
import { latest, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import type { ChatTranscript } from '#data/models/chat-history.ts'
import type { Transcripts } from './transcripts.ts'

export type ChatTranscriptsState =
  | { readonly type: 'loading' | 'failed' | 'optedOut' }
  /** All chats, and the newest with each advisor; both begin with the newest. */
  | {
      readonly type: 'loaded'
      readonly sessions: readonly ChatTranscript[]
      readonly summaries: readonly ChatTranscript[]
      readonly isOptingOut?: boolean
    }

type ChatTranscriptsEvent = { type: 'opened' } | { type: 'load' } | { type: 'optOut' }

/** With whom the customer has chatted, if they let the marketplace keep that. */
export class ChatTranscriptsController extends ScreenController<ChatTranscriptsEvent, ChatTranscriptsState> {
  /** `showFailure` is heard also by a customer who has left the page: their chats may not be deleted. */
  constructor(
    transcripts: Transcripts,
    analytics: Pick<Analytics, 'trackEvent'>,
    showFailure: (error: unknown) => void,
  ) {
    super({ type: 'loading' })
    this.handle({
      opened: () => {
        analytics.trackEvent('Transcript Viewed')
        this.add({ type: 'load' })
      },
      load: latest(async (_, emit) => {
        // What is there stays until the answer has come.
        if (this.state.type === 'failed') emit({ type: 'loading' })
        try {
          if (await transcripts.fetchTranscriptOptOut()) return emit({ type: 'optedOut' })
          emit({ type: 'loaded', ...summarize(await transcripts.fetchChatSessionsHistory()) })
        } catch (error) {
          if (this.state.type === 'loading') emit({ type: 'failed' })
          reportFault(error)
        }
      }),
      optOut: whenIdle(async (_, emit) => {
        const before = this.state
        if (before.type !== 'loaded') return
        emit({ ...before, isOptingOut: true })
        try {
          await transcripts.setTranscriptOptOut()
          analytics.trackEvent('Chat Transcripts Disabled')
          emit({ type: 'optedOut' })
          // A list that is on its way would bring back what was deleted: only the newest load counts.
          this.add({ type: 'load' })
        } catch (error) {
          emit({ ...before, isOptingOut: false })
          showFailure(error)
          reportFault(error)
        }
      }),
    })
  }
}

function summarize(sessions: readonly ChatTranscript[]) {
  const counts = new Map<number, number>()
  for (const { advisorId } of sessions) counts.set(advisorId, (counts.get(advisorId) ?? 0) + 1)
  const newest = [...counts].map(([id, count]) => sessions.find(({ advisorId }) => advisorId === id)!.with({ count }))
  return { sessions, summaries: newest }
}

export const chatTranscriptsController = new Token<ChatTranscriptsController>('ChatTranscriptsController')
