import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, path } from '#core/network/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import {
  ChatListing,
  ChatOptOutResponse,
  type ChatTranscript,
  type ChatTranscriptHistoryMessage,
  ChatTranscriptHistoryResponse,
} from '#data/models/chat-history.ts'
import { chatMoment } from './chat-dates.ts'

const pageSize = 200

interface Range {
  readonly advisorId?: number
  /** Days, as "2026-12-31". The last one doesn't count any more. */
  readonly fromDate?: string
  readonly tillDate?: string
}

/** What the marketplace keeps of the signed-in customer's past chats. */
export class Transcripts {
  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
  ) {}

  /** All lines of a session, or of the last one with this advisor. */
  async fetchTranscriptMessages(
    advisorId: number,
    sessionId?: number | null,
  ): Promise<readonly ChatTranscriptHistoryMessage[]> {
    const address = path`users/${await this.user.getStoredUserId()}/chat/transcripts`
    const lines: ChatTranscriptHistoryMessage[] = []
    for (let pageNumber = 0; ; pageNumber++) {
      const query = { mostRecentOne: sessionId == null, pageNumber, pageSize, advisorId, sessionId }
      const { messages } = await this.api.get(address, ChatTranscriptHistoryResponse, { query })
      lines.push(...messages)
      if (messages.length < pageSize) return lines
    }
  }

  /** All chats, or those of some days, the newest first. */
  async fetchChatSessionsHistory({ advisorId, fromDate, tillDate }: Range = {}): Promise<readonly ChatTranscript[]> {
    const address = path`users/${await this.user.getStoredUserId()}/chat/sessions`
    const query = { advisorId, fromDate, TillDate: tillDate }
    const { sessions } = await this.api.get(address, ChatListing, { query })
    return sessions.toSorted((a, b) => compare(chatMoment(b.chatDate), chatMoment(a.chatDate)))
  }

  async fetchTranscriptOptOut(): Promise<boolean> {
    return (await this.api.get(await this.#optOutPath(), ChatOptOutResponse)).optedOut
  }

  /** There is no way back. */
  async setTranscriptOptOut() {
    await this.api.put(await this.#optOutPath(), new ChatOptOutResponse({ optedOut: true }), null, {
      isRepeatable: true,
    })
  }

  async #optOutPath() {
    return path`users/${await this.user.getStoredUserId()}/settings/chat-transcripts-opt-out`
  }
}

const compare = (a: number, b: number) => (a === b ? 0 : a < b ? -1 : 1)

export const transcripts = new Token<Transcripts>('Transcripts')
