import { addDays } from 'date-fns'
import { latest, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import { DateTime } from '#core/values/index.ts'
import type { PastChatsArgs, TranscriptArgs } from '#data/chat-payload.ts'
import { transcriptArgsOf } from './transcript-args.ts'
import type { Transcripts } from './transcripts.ts'

interface AdvisorTranscriptsState {
  readonly transcripts: readonly TranscriptArgs[]
  readonly isLoading: boolean
  readonly hasFailed: boolean
  /** As picked. */
  readonly fromDate: DateTime | null
  readonly tillDate: DateTime | null
}

type AdvisorTranscriptsEvent =
  /** Either of them, or neither: the same again. */
  { type: 'changeDates'; fromDate?: DateTime | null; tillDate?: DateTime | null }

/** The chats with one advisor, all of them or those of some days. */
export class AdvisorTranscriptsController extends ScreenController<AdvisorTranscriptsEvent, AdvisorTranscriptsState> {
  constructor(transcripts: Transcripts, { advisorId, chats }: PastChatsArgs) {
    super({ transcripts: chats, isLoading: false, hasFailed: false, fromDate: null, tillDate: null })
    this.handle({
      changeDates: latest(async ({ fromDate, tillDate }, emit) => {
        const from = fromDate ?? this.state.fromDate
        const till = tillDate ?? this.state.tillDate
        emit.with({ fromDate: from, tillDate: till })
        if (!from || !till) return
        emit.with({ isLoading: true, hasFailed: false })
        try {
          // The last day counts as a whole.
          const range = { advisorId, fromDate: dayOf(from), tillDate: dayOf(DateTime.local(addDays(till.toDate(), 1))) }
          const found = await transcripts.fetchChatSessionsHistory(range)
          const theirs = found.filter((chat) => chat.advisorId === advisorId).map(transcriptArgsOf)
          emit.with({ isLoading: false, transcripts: theirs })
        } catch (error) {
          emit.with({ isLoading: false, hasFailed: true })
          reportFault(error)
        }
      }),
    })
  }
}

/** As "2026-12-31". */
export const dayOf = (date: DateTime) => date.toJson().slice(0, 10)

export const advisorTranscriptsController = new Token<AdvisorTranscriptsController, [args: PastChatsArgs]>(
  'AdvisorTranscriptsController',
)
