import { latest, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import type { TranscriptArgs } from '#data/chat-payload.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { type ChatLine, pastLines } from '../talk/lines.ts'
import type { Transcripts } from './transcripts.ts'

interface TranscriptState {
  /** Null until they are there. */
  readonly lines: readonly ChatLine[] | null
  readonly hasFailed: boolean
  /** Null until it has been looked up, and empty where it can't be found. */
  readonly chatDate: string | null
  /** In seconds. */
  readonly chatDuration: number | null
}

/** The lines of a chat that is over. */
export class TranscriptController extends ScreenController<{ type: 'load' }, TranscriptState> {
  constructor(transcripts: Transcripts, user: StoredUser, chat: TranscriptArgs) {
    const { sessionId, advisorId, chatDate = null, chatDuration = null } = chat
    super({ lines: null, hasFailed: false, chatDate, chatDuration })

    /** Some pages know no more of a chat than its ids. */
    const findDate = async () => {
      if (chatDate !== null) return {}
      const chats = await transcripts.fetchChatSessionsHistory({ advisorId }).catch(() => [])
      const found = chats.find((each) => each.sessionId === sessionId)
      return { chatDate: found?.chatDate ?? '', chatDuration: found?.chatDuration ?? null }
    }
    this.handle({
      load: latest(async (_, emit) => {
        emit.with({ hasFailed: false })
        void findDate().then((found) => emit.with(found))
        try {
          const messages = await transcripts.fetchTranscriptMessages(advisorId, sessionId)
          emit.with({ lines: pastLines(messages, await user.getStoredUserId(), String(sessionId)) })
        } catch (error) {
          emit.with({ hasFailed: true })
          reportFault(error)
        }
      }),
    })
  }
}

export const transcriptController = new Token<TranscriptController, [chat: TranscriptArgs]>('TranscriptController')
