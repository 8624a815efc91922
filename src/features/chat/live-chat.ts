import type { Clock, Release } from '#core/controller/index.ts'
import type { LifeCycle } from '#core/platform/index.ts'
import type { ChatPayload } from '#data/chat-payload.ts'
import type { ChatTranscriptHistoryMessage } from '#data/models/chat-history.ts'
import type { SessionReason } from '#data/models/chat-session.ts'
import type { ChatChannelService } from './channel/chat-channel-service.ts'
import { isEndedByAdvisor, type RunningSession } from './session/running-session.ts'
import type { ChatSessionLog } from './session/session-log.ts'
import type { Opening } from './talk/opening.ts'

interface Parts {
  readonly payload: ChatPayload
  readonly running: RunningSession
  readonly channels: ChatChannelService
  readonly log: ChatSessionLog
  /** Comes when it is there, as does the last chat: neither may hold up a chat that is paid for. */
  readonly opening: Promise<Opening>
  readonly lastChat: Promise<readonly ChatTranscriptHistoryMessage[]>
  readonly clock: Clock
  readonly lifeCycle: LifeCycle
}

/** How long a chat waits for the page that is to show it. */
const patience = 15_000

/**
 * A session with all that belongs to it. It is made while the advisor is asked, and handed to the page of the talk. Whoever
 * holds it ends it; if that page never comes, it ends by itself.
 */
export class LiveChat {
  /** The customer is in another app. */
  isAway = false
  /** What the advisor's answer has granted. */
  availableSeconds = 0
  readonly #stopWatching: Release
  #cancelWait: Release = () => {}

  constructor(readonly parts: Parts) {
    this.#stopWatching = parts.lifeCycle.listen((state) => {
      this.isAway = state === 'paused'
    })
  }

  /** Lets go of the chat, for the next page to take it. */
  handOver(availableSeconds: number) {
    this.availableSeconds = availableSeconds
    this.#cancelWait = this.parts.clock.after(patience, () => void this.end('consumerErrorDuringRequest'))
  }

  take() {
    this.#cancelWait()
  }

  /** The marketplace has said that the session is over before it began. */
  noteOver() {
    this.#stopWatching()
    void this.parts.channels.leaveChatChannels()
    this.parts.running.noteOver()
  }

  /** Leaves the channels and ends the session. The answer comes once the marketplace has confirmed it. */
  end(reason: SessionReason, status?: 'requestTimedOut'): Promise<void> {
    this.#cancelWait()
    this.#stopWatching()
    const { running, channels } = this.parts
    // What couldn't reach the advisor by then is kept for the next chat.
    const isTooLate = isEndedByAdvisor(reason) || reason === 'consumerDisconnect'
    return running.end(reason, status, channels.leaveChatChannels({ isTooLate }))
  }
}
