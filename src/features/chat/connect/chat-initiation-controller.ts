import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { AppLogger } from '#core/logger/app-logger.ts'
import { type ConnectivityWatcher, firstPause, type LogWriter, nextChance, nextPause } from '#core/network/index.ts'
import type { Phone } from '#core/platform/index.ts'
import type { RealTime } from '#core/realtime/index.ts'
import { getClientUuid, type SecuredStore } from '#core/storage/index.ts'
import { within } from '#core/timing/index.ts'
import type { ChatPayload } from '#data/chat-payload.ts'
import type { Phones } from '#data/customer/phones.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { UserAccounts } from '#data/customer/user-accounts.ts'
import type { SystemUpdate } from '#data/models/realtime.ts'
import { ChatChannelService } from '../channel/chat-channel-service.ts'
import { LiveChat } from '../live-chat.ts'
import type { Transcripts } from '../past/transcripts.ts'
import { ChatFailure, type ChatSessionRepository } from '../session/chat-sessions.ts'
import { RunningSession } from '../session/running-session.ts'
import { ChatSessionLog } from '../session/session-log.ts'
import { isFinal, isOver, type UnfinishedChats } from '../session/unfinished-chat.ts'
import { noOpening, openingOf } from '../talk/opening.ts'

/** How the wait has ended, and so where the customer goes. */
export type Outcome =
  | { type: 'accepted'; live: LiveChat }
  | { type: 'cancelled' }
  | { type: 'notConnected'; isCancelledChat: boolean }
  /** The marketplace hasn't heard of the customer for too long. */
  | { type: 'givenUp'; why: 'unseen' | 'connectionProblems' }
  | { type: 'blocked' }
  | { type: 'fundsFailed' }

interface ChatConnectState {
  /** Seconds to wait for the advisor, once they have been asked. */
  readonly waitDuration: number | null
  /** The first minute of the wait is over. */
  readonly isWaitExtended: boolean
  readonly outcome: OneShot<Outcome> | null
}

type ChatConnectEvent =
  | { type: 'opened' }
  | { type: 'waitExtended' }
  | { type: 'cancel'; timedOut: boolean }
  | { type: 'systemUpdated'; update: SystemUpdate }
  | { type: 'doubtful' }

interface Surroundings {
  readonly sessions: ChatSessionRepository
  readonly unfinished: UnfinishedChats
  readonly transcripts: Transcripts
  readonly user: StoredUser
  readonly accounts: Pick<UserAccounts, 'fetchRecentBestMatch'>
  readonly phones: Pick<Phones, 'countryForAnalytics'>
  readonly analytics: Pick<Analytics, 'trackEvent'>
  readonly realTime: RealTime
  readonly store: SecuredStore
  readonly connectivity: ConnectivityWatcher
  readonly log: LogWriter
  readonly logger: AppLogger
  readonly phone: Pick<Phone, 'name' | 'lifeCycle'>
  readonly clock: Clock
}

/** In ms. An answer that takes longer may be lost. */
const patience = 10_000
/** In ms. So long a bad line may keep the marketplace from hearing of the chat. */
const longestOutage = 30_000
/** In ms. So long the advisor may wait to be asked until the others on the channel know of the customer. */
const longestGreeting = 3_000

/** Asks the advisor for a chat and waits for the answer. Whatever comes first decides; nothing that is left runs on. */
export class ChatInitiationController extends ScreenController<ChatConnectEvent, ChatConnectState> {
  readonly #surroundings: Surroundings
  readonly #payload: ChatPayload
  readonly #log: ChatSessionLog
  #live?: LiveChat
  #isDecided = false
  /** The customer is in another app, perhaps since before there was a session. */
  #isAway = false
  #hasBeenAway = false

  constructor(surroundings: Surroundings, payload: ChatPayload) {
    super({ waitDuration: null, isWaitExtended: false, outcome: null }, surroundings.clock)
    this.#surroundings = surroundings
    this.#payload = payload
    this.#log = new ChatSessionLog(surroundings.log, surroundings.clock)
    this.handle({
      opened: async (_, emit) => {
        try {
          const waitDuration = await this.#initiate()
          if (waitDuration !== undefined) emit.with({ waitDuration })
        } catch (error) {
          if (this.#isDecided) return
          this.#reportFailure()
          void this.#live?.end('consumerErrorDuringRequest')
          this.#decide(emit, outcomeOf(error))
        }
      },
      waitExtended: (_, emit) => {
        emit.with({ isWaitExtended: true })
        // The answer may have passed unheard.
        this.add({ type: 'doubtful' })
      },
      cancel: ({ timedOut }, emit) => {
        if (this.#isDecided) return
        if (timedOut) void this.#live?.end('consumerUnloadDuringInitiate', 'requestTimedOut')
        else void this.#live?.end('consumerBackButtonClicked')
        this.#decide(emit, timedOut ? { type: 'notConnected', isCancelledChat: true } : { type: 'cancelled' })
      },
      systemUpdated: async ({ update }, emit) => {
        if (update.variant === 'advisorAccepted') return this.#accept(emit, update.availableTime)
        // Only the session says why.
        if (update.variant === 'chatEnd') await this.#live!.parts.running.refresh().catch(() => {})
        this.#decline(emit)
      },
      doubtful: whenIdle(async (_, emit) => {
        const session = await this.#live?.parts.running.lookAgain().catch(() => null)
        if (session?.status === 'accepted') this.#accept(emit, session.availableTimeSeconds)
        else if (session && isOver(session)) this.#decline(emit)
      }),
    })
    this.lifetime.onClose(
      surroundings.phone.lifeCycle.listen((state) => {
        this.#isAway = state === 'paused'
        this.#hasBeenAway ||= this.#isAway
      }),
    )
    this.lifetime.onClose(() => {
      if (this.#isDecided) return
      this.#isDecided = true
      void this.#live?.end('consumerBackButtonClicked')
    })
  }

  #decide(emit: (state: ChatConnectState) => void, outcome: Outcome) {
    this.#isDecided = true
    if (outcome.type !== 'accepted') this.#log.flushSessionLog()
    emit({ ...this.state, outcome: new OneShot(outcome) })
  }

  /** Where the answer says nothing of the time, the session does. */
  #accept(emit: (state: ChatConnectState) => void, availableTime: number) {
    if (this.#isDecided) return
    const live = this.#live!
    live.handOver(availableTime || live.parts.running.session.availableTimeSeconds)
    this.#decide(emit, { type: 'accepted', live })
  }

  #decline(emit: (state: ChatConnectState) => void) {
    if (this.#isDecided) return
    const live = this.#live!
    live.noteOver()
    const isGivenUp = live.parts.running.session.endReason === 'consumerDisconnect'
    const why = this.#hasBeenAway ? 'unseen' : 'connectionProblems'
    this.#decide(emit, isGivenUp ? { type: 'givenUp', why } : { type: 'notConnected', isCancelledChat: true })
  }

  /** Answers how long to wait, or nothing when all has been decided meanwhile. */
  async #initiate(): Promise<number | undefined> {
    const { sessions, unfinished, transcripts, user, accounts, realTime, store, connectivity } = this.#surroundings
    const { phone, clock, logger } = this.#surroundings
    const payload = this.#payload
    const log = this.#log
    const advisor = payload.listing.advisor
    const customer = await user.getStoredUser()
    if (!customer || advisor?.id == null) throw new ChatFailure('unknownError')
    const clientUuid = await getClientUuid(store)

    const opening = accounts.fetchRecentBestMatch(customer.id).then(openingOf, () => noOpening)
    const lastChat = transcripts.fetchTranscriptMessages(advisor.id).catch(() => [])
    const create = () => this.#create(customer.id, advisor.id!)
    // What a failed call may have left ends with the next session, and costs nothing; only who pays later may be charged for each.
    const session = await (payload.isPostPay ? create() : this.#insistOn(create))
    const running = new RunningSession(customer.id, session, { sessions, unfinished, log, clock, connectivity })
    const who = { clientUuid, userId: customer.id, username: customer.username, advisorName: advisor.name }
    const look = () => running.refresh()
    const channels = new ChatChannelService(session, who, { realTime, connectivity, clock, logger, look })
    const live = new LiveChat({ payload, running, channels, log, opening, lastChat, clock, lifeCycle: phone.lifeCycle })
    live.isAway = this.#isAway
    this.#live = live
    // Cancelled meanwhile: it would go on unseen.
    if (this.#isDecided) return void live.end('consumerBackButtonClicked')

    const { arrangedChat } = payload
    if (arrangedChat) await this.#insistOn(() => sessions.markArrangedChatInProgress(arrangedChat, session))
    await channels.connectChatChannels()
    log.logRealtimeEvent('ChatChannel', 'subscribe', session.channels!.channelNames.chatChannel)
    this.lifetime.onClose(channels.systemUpdates.listen((update) => this.add({ type: 'systemUpdated', update })))
    this.lifetime.onClose(channels.doubts.listen(() => this.add({ type: 'doubtful' })))
    // The advisor is asked though nobody knows of it.
    await within(longestGreeting, channels.setPresenceState('consumerRequest'), clock).catch(() => {})
    await running.insistOn('requested')
    return running.session.consumerWaitDuration
  }

  /** A call that fails on its way says nothing of the advisor. */
  async #insistOn<T>(ask: () => Promise<T>): Promise<T> {
    const { clock } = this.#surroundings
    const until = clock.now() + longestOutage
    for (let pause = firstPause; ; pause = nextPause(pause)) {
      try {
        return await ask()
      } catch (error) {
        const isAnswered = error instanceof ChatFailure ? error.isAnswer || isFinal(error.cause) : isFinal(error)
        if (isAnswered || clock.now() > until) throw error
        await nextChance(this.#surroundings, pause)
        if (this.#isDecided) throw error
      }
    }
  }

  async #create(userId: number, advisorId: number) {
    const log = this.#log
    const { sessions, clock } = this.#surroundings
    try {
      const creating = sessions.createChatSession(userId, this.#payload)
      const answer = await (this.#payload.isPostPay ? creating : within(patience, creating, clock))
      if (!answer) throw new ChatFailure('noConnectivity')
      const { value: session, address } = answer
      log.tag = String(session.id)
      const who = `user: ${session.consumerId}, advisor: ${advisorId}, chatSession: ${session.id}`
      log.logLifecycleEvent(`Successfully created chat session for ${who}`)
      log.logRestResponse(address, session)
      return session
    } catch (error) {
      const who = `user: ${userId}, advisor: ${advisorId}`
      log.logLifecycleEvent(`Did fail to create chat session for ${who}, error: ${(error as Error).message}`)
      throw error
    }
  }

  #reportFailure() {
    const { phones, phone, analytics } = this.#surroundings
    const platform = phone.name === 'ios' ? 'ios' : 'android'
    void phones.countryForAnalytics().then(
      (country) => analytics.trackEvent('Chat Initiate Failed', { platform, country }),
      () => analytics.trackEvent('Chat Initiate Failed', { platform, country: 'US' }),
    )
  }
}

function outcomeOf(error: unknown): Outcome {
  const reason = error instanceof ChatFailure ? error.reason : null
  if (reason === 'blockedRequest') return { type: 'blocked' }
  if (reason === 'addPostPayFundsFailed') return { type: 'fundsFailed' }
  return { type: 'notConnected', isCancelledChat: false }
}

export const chatInitiationController = new Token<ChatInitiationController, [payload: ChatPayload]>(
  'ChatInitiationController',
)
