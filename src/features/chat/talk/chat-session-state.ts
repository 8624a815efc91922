import type { OneShot } from '#core/controller/index.ts'
import type { MidChatFundsResult } from '#data/funds-pages.ts'
import type { SessionReason } from '#data/models/chat-session.ts'
import type { MessageUpdate, SystemUpdate } from '#data/models/realtime.ts'
import type { Progress } from '../channel/outbox.ts'
import type { Destination } from './farewell.ts'
import type { ChatLine } from './lines.ts'

export interface ChatConversationState {
  /** The chat begins, pauses or ends: nothing can be written. */
  readonly isLoading: boolean
  /** Only where the customer goes next is still to be found out. */
  readonly hasEnded: boolean
  readonly elapsedSeconds: number
  readonly lines: readonly ChatLine[]
  readonly isAdvisorTyping: boolean
  /** Proposed as the first line: what the last chat was cut off at, or else an introduction. */
  readonly initialScript: string | null
  /** Until when the customer has to say that they are still there, while they are asked. */
  readonly idleUntil: number | null
  readonly showRemainingMinuteBanner: OneShot<true> | null
  /** Opens the sheet in which funds can be added, up to this moment. */
  readonly navigateToMidChatFund: OneShot<number> | null
  /** The chat is over. */
  readonly destination: OneShot<Destination> | null
}

export const beforeChat: ChatConversationState = {
  isLoading: true,
  hasEnded: false,
  elapsedSeconds: 0,
  lines: [],
  isAdvisorTyping: false,
  initialScript: null,
  idleUntil: null,
  showRemainingMinuteBanner: null,
  navigateToMidChatFund: null,
  destination: null,
}

export type ChatSessionEvent =
  | { type: 'opened' }
  | { type: 'returned' }
  | { type: 'resetInactivity' }
  | { type: 'messageTextChanged'; text: string }
  | { type: 'sendMessage'; text: string }
  | { type: 'continueAfterInactivity' }
  | { type: 'fundsReturned'; result: MidChatFundsResult | undefined }
  | { type: 'endSession'; reason: SessionReason; isOffline?: boolean; hasFailed?: boolean }
  // What the customer doesn't do:
  | { type: 'messageUpdated'; update: MessageUpdate }
  | { type: 'lineMoved'; progress: Progress }
  | { type: 'systemUpdated'; update: SystemUpdate }
  | { type: 'doubtful' }
  | { type: 'secondPassed'; elapsedSeconds: number }
  | { type: 'oneMinuteLeft' }
  | { type: 'sessionTimeOver' }
  | { type: 'sessionTimeRuns' }
  | { type: 'fundsNeeded' }
  | { type: 'nobodyActive'; until: number }
