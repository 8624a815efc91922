import type { TranscriptArgs } from '#data/chat-payload.ts'
import type { ChatTranscript } from '#data/models/chat-history.ts'

/** A past chat as pages hand it on: plain data, which survives a reload. */
export const transcriptArgsOf = (chat: ChatTranscript): TranscriptArgs => ({
  sessionId: chat.sessionId ?? chat.chatSessionId ?? 0,
  advisorId: chat.advisorId,
  listingId: chat.listingId,
  advisorName: chat.advisorName ?? '',
  chatDate: chat.chatDate ?? undefined,
  chatDuration: chat.chatDuration ?? undefined,
})
