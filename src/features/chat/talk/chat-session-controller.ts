import { type Clock, type Emit, OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { ConnectivityWatcher } from '#core/network/index.ts'
import type { LifeCycle } from '#core/platform/index.ts'
import type { PushService } from '#core/push/push-service.ts'
import type { Draft } from '#data/customer/draft.ts'
import type { MidChatFundsResult } from '#data/funds-pages.ts'
import type { SessionReason } from '#data/models/chat-session.ts'
import type { MessageUpdate } from '#data/models/realtime.ts'
import type { SessionFeedback, Transactions } from '#features/history/index.ts'
import { MessageStateTracker } from '../channel/typing.ts'
import type { LiveChat } from '../live-chat.ts'
import type { ChatSessionRepository } from '../session/chat-sessions.ts'
import { isOver } from '../session/unfinished-chat.ts'
import { Absence } from './absence.ts'
import { beforeChat, type ChatConversationState, type ChatSessionEvent } from './chat-session-state.ts'
import { Farewell } from './farewell.ts'
import { InactivityTimer } from './inactivity-timer.ts'
import { type ChatLine, pastLines, withAllRead, withEnd, withLine, withState } from './lines.ts'
import { buildIntroText } from './opening.ts'
import { PaidTime } from './paid-time.ts'

interface Surroundings {
  readonly sessions: ChatSessionRepository
  readonly feedback: Pick<SessionFeedback, 'fetchStatus'>
  readonly transactions: Transactions
  readonly connectivity: ConnectivityWatcher
  readonly notifications: Pick<PushService, 'showChatNotification' | 'cancelChatNotification'>
  readonly lifeCycle: LifeCycle
  /** What the customer has written to this advisor, and couldn't send. */
  readonly draft: Draft<string>
  readonly clock: Clock
}

/** The customer has a minute to add funds. */
const fundsTime = 60_000

/** A live chat, from the moment when the advisor has accepted it. Whatever closes its page ends the session. */
export class ChatSessionController extends ScreenController<ChatSessionEvent, ChatConversationState> {
  readonly #live: LiveChat
  readonly #draft: Draft<string>
  readonly #time: PaidTime
  readonly #inactivity: InactivityTimer
  readonly #absence: Absence
  readonly #typing: MessageStateTracker
  /** What stands in the field. */
  #typed = ''
  #isPaused = false
  /** From then on the meter runs. */
  #hasJoined = false

  constructor(live: LiveChat, surroundings: Surroundings) {
    super(beforeChat, surroundings.clock)
    this.#live = live
    this.#draft = this.lifetime.own(surroundings.draft)
    live.take()
    this.lifetime.onClose(() => {
      if (this.state.hasEnded) return
      void live.end('consumerBackButtonClicked')
      live.parts.log.flushSessionLog()
    })

    const { channels, log } = live.parts
    const end = (reason: SessionReason, more = {}) => this.add({ type: 'endSession', reason, ...more })
    this.#time = this.lifetime.own(
      new PaidTime(
        live,
        {
          onSecond: (elapsedSeconds) => this.add({ type: 'secondPassed', elapsedSeconds }),
          onMinuteLeft: () => this.add({ type: 'oneMinuteLeft' }),
          onPause: () => this.add({ type: 'sessionTimeOver' }),
          onRun: () => this.add({ type: 'sessionTimeRuns' }),
          onFundsNeeded: () => this.add({ type: 'fundsNeeded' }),
          onRefused: (isBeginning) => end('consumerErrorDuringRequest', { hasFailed: isBeginning }),
        },
        surroundings,
      ),
    )
    this.#inactivity = this.lifetime.own(
      new InactivityTimer(
        {
          onSilence: (until) => this.add({ type: 'nobodyActive', until }),
          onGone: () => end('consumerIdleTimeout'),
        },
        surroundings,
      ),
    )
    this.#absence = this.lifetime.own(
      new Absence(
        live,
        {
          onDisconnected: () => end('consumerDisconnect', { isOffline: true }),
          onLeft: () => end('consumerIdleTimeout'),
          onReturned: () => this.add({ type: 'returned' }),
        },
        surroundings,
      ),
    )
    this.#typing = this.lifetime.own(
      new MessageStateTracker(
        surroundings.clock,
        (state) => channels.publishTypingState(state),
        (text) => log.logLifecycleEvent(`${text} on session: ${live.parts.running.id}`),
      ),
    )

    const farewell = new Farewell(live, surroundings)

    this.handle({
      opened: (_, emit) => this.#start(emit),
      returned: () => this.#join(),

      resetInactivity: () => this.#inactivity.noteActivity(),
      messageTextChanged: ({ text }) => {
        this.#typed = text
        this.#keepUnsent()
        this.#inactivity.noteActivity()
        this.#typing.registerActivity()
      },
      sendMessage: ({ text }, emit) => {
        const body = text.trim()
        this.#inactivity.noteActivity()
        this.#typing.stopTyping()
        if (!body) return
        const id = crypto.randomUUID()
        const writtenAt = channels.currentRealtimeTime()
        const line: ChatLine = { id, isMe: true, body, writtenAt, timeToken: null, state: 'send' }
        emit.with({ lines: withLine(this.state.lines, line) })
        this.#typed = ''
        this.#keepUnsent()
        channels.publishChatMessage(id, body)
      },
      lineMoved: ({ progress: { messageId, state, timeToken } }, emit) => {
        const lines = withState(this.state.lines, ({ id }) => id === messageId, state, timeToken)
        emit.with({ lines: withEnd(lines, channels.endedAt) })
        this.#keepUnsent()
      },
      messageUpdated: ({ update }, emit) => this.#hear(update, emit),

      secondPassed: ({ elapsedSeconds }, emit) => emit.with({ elapsedSeconds }),
      oneMinuteLeft: (_, emit) => emit.with({ showRemainingMinuteBanner: signal() }),
      sessionTimeOver: (_, emit) => {
        this.#isPaused = true
        this.#inactivity.stop()
        this.#absence.pause()
        emit.with({ isLoading: true, idleUntil: null })
      },
      sessionTimeRuns: (_, emit) => {
        if (!this.#isPaused || this.state.hasEnded) return
        this.#isPaused = false
        this.#inactivity.start()
        this.#absence.resume()
        emit.with({ isLoading: false })
      },
      fundsNeeded: (_, emit) => {
        // The chat may have ended while the meter was being stopped.
        if (this.state.hasEnded) return
        emit.with({ navigateToMidChatFund: new OneShot(surroundings.clock.now() + fundsTime) })
      },
      fundsReturned: ({ result }) => {
        if (this.state.hasEnded) return
        // Left by "back", the sheet answers nothing: that is its close button.
        const { switchedToPostPay, addedSeconds, endReason } = result ?? notPaid
        if (endReason !== null || !(switchedToPostPay || addedSeconds > 0))
          return end(endReason ?? 'consumerRechargeError')
        if (switchedToPostPay) this.#time.payLater()
        else void this.#time.resume(addedSeconds)
      },

      nobodyActive: ({ until }, emit) => emit.with({ idleUntil: until }),
      continueAfterInactivity: (_, emit) => {
        if (this.state.hasEnded || this.#isPaused) return
        this.#inactivity.start()
        emit.with({ idleUntil: null })
      },

      systemUpdated: ({ update }, emit) => {
        log.logLifecycleEvent(`Chat BLoC did receive system message ${update.variant}`, { isQuiet: true })
        log.logRealtimeEvent('SystemSubscribeCallback', 'message', update.toJson(), { isQuiet: true })
        if (update.variant !== 'chatEnd') return
        emit.with({ lines: withEnd(this.state.lines, channels.endedAt) })
        this.#keepUnsent()
        end(this.#isPaused ? 'advisorEndedDuringRecharge' : 'advisorEnded')
      },
      doubtful: whenIdle(async () => {
        const session = await live.parts.running.lookAgain().catch(() => null)
        if (session && isOver(session)) end('advisorEnded')
      }),
      endSession: async ({ reason, isOffline, hasFailed }, emit) => {
        if (this.state.hasEnded) return
        for (const part of [this.#time, this.#inactivity, this.#absence, this.#typing]) part.close()
        if (reason === 'consumerEnded') {
          // They have nothing more to say.
          this.#typed = ''
          this.#keepUnsent()
        }
        emit.with({ hasEnded: true, isLoading: true, idleUntil: null, isAdvisorTyping: false })
        // Whoever ends the chat just as its time is over has ended it themselves.
        const isUnpaid = this.#isPaused && !this.#time.isPostPay && reason !== 'consumerEnded'
        const isUnseen = !this.#hasJoined && !hasFailed
        const circumstances = { isUnpaid, isUnseen, isOffline, hasFailed }
        emit.with({ destination: new OneShot(await farewell.say(reason, circumstances)) })
      },
    })
  }

  async #start(emit: Emit<ChatConversationState>) {
    const { channels, opening, lastChat, running } = this.#live.parts
    // The page took so long to load that the advisor was let go.
    if (running.hasEnded) {
      return this.add({ type: 'endSession', reason: 'consumerErrorDuringRequest', hasFailed: true })
    }
    emit.with({ isLoading: false })
    this.#inactivity.start()
    this.lifetime.onClose(channels.progress.listen((progress) => this.add({ type: 'lineMoved', progress })))
    this.lifetime.onClose(channels.messageUpdates.listen((update) => this.add({ type: 'messageUpdated', update })))
    this.lifetime.onClose(channels.systemUpdates.listen((update) => this.add({ type: 'systemUpdated', update })))
    this.lifetime.onClose(channels.doubts.listen(() => this.add({ type: 'doubtful' })))
    // Nobody pays for a chat that began while they were in another app. It waits for them as long as any does.
    if (!this.#live.isAway) this.#join()
    void this.#draft.find('').then(async (unsent) => {
      this.#typed ||= unsent
      emit.with({ initialScript: unsent || buildIntroText(await opening) || null })
    })
    // They go in above what has been said meanwhile.
    const past = pastLines(await lastChat, running.userId, 'past')
    emit.with({ lines: [...past, ...this.state.lines] })
  }

  #join() {
    if (this.#hasJoined || this.state.hasEnded) return
    this.#hasJoined = true
    const { channels, log } = this.#live.parts
    // Nothing of the chat depends on whether the others know of it.
    void channels.setPresenceState('consumerSession').then(
      (state) => log.logRealtimeEvent('chatPubNub', 'setChatState', String(state)),
      () => {},
    )
    void this.#time.begin()
  }

  /** If the chat is cut off, the next one begins with it. */
  #keepUnsent() {
    const lines = this.state.lines.filter(({ isMe, state }) => isMe && (state === 'send' || state === 'fail'))
    this.#draft.type([...lines.map(({ body }) => body), this.#typed].join('\n').trim())
  }

  #hear(update: MessageUpdate, emit: Emit<ChatConversationState>) {
    const { lines } = this.state
    if (update.variant === 'newMessage') {
      const { body, timestamp, publishedAt } = update
      this.#live.parts.channels.addMessageReceipt('read', publishedAt)
      const writtenAt = timestamp.toDate().getTime()
      const line = { id: String(publishedAt), isMe: false, body, writtenAt, timeToken: publishedAt, state: null }
      emit.with({ lines: withLine(lines, line), isAdvisorTyping: false })
    }
    if (update.variant === 'advisorComposing') {
      this.#inactivity.noteActivity()
      emit.with({ lines: withAllRead(lines), isAdvisorTyping: update.isComposing })
    }
    if (update.variant === 'statusUpdate') {
      const { messageTimetoken, value } = update.data
      emit.with({ lines: withState(lines, ({ timeToken }) => String(timeToken) === messageTimetoken, value) })
    }
  }
}

const notPaid: MidChatFundsResult = {
  switchedToPostPay: false,
  addedSeconds: 0,
  endReason: 'consumerBackButtonClicked',
}

export const chatSessionController = new Token<ChatSessionController, [live: LiveChat]>('ChatSessionController')
