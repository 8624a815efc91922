import { flag, int, list, optional, real, record, text, withDefault, wrapped } from '#core/values/index.ts'

/** A chat of the past. In a summary of all chats with an advisor, `count` is how many there were. */
export class ChatTranscript extends record('ChatTranscript', {
  sessionId: optional(int),
  chatSessionId: optional(int),
  advisorId: withDefault(int, 0),
  advisorName: optional(text),
  consumerId: optional(int),
  consumerName: optional(text),
  imageURL: optional(text),
  listingId: withDefault(int, 0),
  listingName: optional(text),
  chatDate: optional(text),
  /** In seconds. */
  chatDuration: optional(int),
  /** In dollars. */
  amount: withDefault(real, 0),
  count: withDefault(int, 0),
}) {}

class ChatSessionsHistory extends record('ChatSessionsHistory', {
  consumerId: optional(int),
  advisorId: optional(int),
  sessions: withDefault(list(ChatTranscript), []),
}) {}

export const ChatListing = wrapped('chatSessionsHistory', withDefault(ChatSessionsHistory, new ChatSessionsHistory()))

/** A line of a chat of the past. */
export class ChatTranscriptHistoryMessage extends record('ChatTranscriptHistoryMessage', {
  message: text,
  timestamp: text,
  from: text,
  fromId: int,
  to: text,
  toId: int,
}) {}

class ChatTranscriptHistory extends record('ChatTranscriptHistory', {
  id: int,
  messages: withDefault(list(ChatTranscriptHistoryMessage), []),
}) {}

export const ChatTranscriptHistoryResponse = wrapped('chatTranscript', ChatTranscriptHistory)

/** Whether the customer wants no transcripts to be kept: the setting as it is, and as it should be. */
export class ChatOptOutResponse extends record('ChatOptOutResponse', { optedOut: flag }) {}
