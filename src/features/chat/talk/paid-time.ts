import type { Clock } from '#core/controller/index.ts'
import type { ConnectivityWatcher } from '#core/network/index.ts'
import type { LifeCycle } from '#core/platform/index.ts'
import { within } from '#core/timing/index.ts'
import type { ChatSession } from '#data/models/chat-session.ts'
import type { LiveChat } from '../live-chat.ts'
import { ChatFailure, type ChatSessionRepository } from '../session/chat-sessions.ts'
import { isFinal } from '../session/unfinished-chat.ts'
import { SessionTimer } from './session-timer.ts'

interface Surroundings {
  readonly sessions: ChatSessionRepository
  readonly connectivity: Pick<ConnectivityWatcher, 'listenForNews'>
  readonly clock: Clock
  readonly lifeCycle: LifeCycle
}

interface Listener {
  onSecond(elapsedSeconds: number): void
  onMinuteLeft(): void
  /** The time is up and the meter about to stand. */
  onPause(): void
  /** Paid time begins to count, from the start or after a pause. */
  onRun(): void
  /** The meter stands: the customer can add funds. */
  onFundsNeeded(): void
  /** The marketplace doesn't let the session begin, or go on. */
  onRefused(isBeginning: boolean): void
}

/**
 * In ms. The marketplace ends a chat that runs on unpaid for 10 s. By then an answer that got lost has been found in the
 * session.
 */
const longestExtension = 7_000

/** Keeps the app's clock and the marketplace's meter together: when they run, stand, and go on with more time. */
export class PaidTime {
  readonly timer: SessionTimer
  /** More time comes by itself, and is paid later. */
  #isPostPay: boolean
  #lastSeconds = 0

  constructor(
    private readonly live: LiveChat,
    private readonly listener: Listener,
    private readonly surroundings: Surroundings,
  ) {
    this.#isPostPay = live.parts.payload.isPostPay
    const onMinuteLeft = () => {
      live.parts.log.logTimerEvent('one minute remaining')
      // Whoever pays later gets more time by itself.
      if (!this.#isPostPay) listener.onMinuteLeft()
    }
    const onSecond = (elapsedSeconds: number) => listener.onSecond(elapsedSeconds)
    this.timer = new SessionTimer({ onSecond, onMinuteLeft, onTimeOver: () => this.#goOn() }, surroundings)
  }

  get isPostPay() {
    return this.#isPostPay
  }

  /** The customer has joined, and the meter runs. */
  begin() {
    const { parts, availableSeconds } = this.live
    const count = (since: number) => this.#start(since, availableSeconds)
    return this.#try(() => parts.running.insistOn('consumerJoined', count), true)
  }

  /** Time has been bought. */
  resume(seconds: number) {
    return this.#try(async () => {
      await this.live.parts.running.insistOn('unPaused', (since) => this.#start(since, seconds))
      this.#logExtension(seconds)
    })
  }

  /** The customer has chosen to pay later, from now on. */
  payLater() {
    this.#isPostPay = true
    this.#goOn()
  }

  close() {
    this.timer.close()
  }

  #start(since: number, seconds: number) {
    this.#lastSeconds = seconds
    this.listener.onRun()
    return this.timer.start(since, seconds)
  }

  #logExtension(seconds: number) {
    const { log } = this.live.parts
    log.logLifecycleEvent('Session UnPaused')
    log.logTimerEvent(`session extended on ${seconds} seconds, pastTime ${this.timer.elapsedSeconds}`)
  }

  #goOn() {
    this.live.parts.log.logTimerEvent('onFinish')
    void this.#try(() => (this.#isPostPay ? this.#extend() : this.#pause()))
  }

  /** The meter stands, and costs nothing. */
  async #stop() {
    this.timer.stop()
    this.listener.onPause()
    await this.live.parts.running.insistOn('paused')
  }

  async #pause() {
    const { log } = this.live.parts
    await this.#stop()
    log.logLifecycleEvent('Client is sended to MidChatFunds')
    log.logLifecycleEvent('Session Paused to Add Funds')
    this.listener.onFundsNeeded()
  }

  async #extend() {
    const request = this.#requestExtension()
    // The meter runs on meanwhile, unless the customer comes from a pause or it takes too long.
    const isInTime = (await within(longestExtension, request, this.surroundings.clock)) !== undefined
    if (!isInTime && this.timer.end !== undefined) await this.#stop()
    const seconds = await request
    const { end } = this.timer
    if (seconds < 1) {
      this.#isPostPay = false
      return this.#pause()
    }
    await this.live.parts.running.insistOn('unPaused', (since) => this.#start(end ?? since, seconds))
    this.#logExtension(seconds)
  }

  /** Asks for ten minutes, and for three if that is refused. 0 stands for no more time. */
  async #requestExtension(): Promise<number> {
    const { payload, running, log } = this.live.parts
    const price = payload.listing.price ?? 0
    const ranOut = running.session.availableTimeSeconds
    const ask = async (amount: number) => {
      const { sessions } = this.surroundings
      const reply = await sessions.requestPostPayExtension(running.userId, running.id, amount, this.#lastSeconds)
      log.logLifecycleEvent('Success search PostPayExtension')
      log.logRestResponse(reply.address, reply.value)
      return { seconds: reply.value.availableTimeSeconds }
    }
    /** It may have been granted though no answer says so, and must not be charged twice. */
    const findIn = ({ availableTimeSeconds }: ChatSession) =>
      availableTimeSeconds > ranOut ? { seconds: availableTimeSeconds - ranOut } : undefined
    for (const minutes of [10, 3]) {
      const amount = Math.round(minutes * price * 100) / 100
      // Nobody may be charged for a chat that has ended meanwhile.
      if (running.hasEnded) throw new ChatFailure('sessionAlreadyEnded')
      log.logLifecycleEvent('Will atempt to search PostPayExtension')
      try {
        return (await running.answerOf(ask(amount), findIn)).seconds
      } catch (error) {
        log.logLifecycleEvent('Error searching PostPayExtension')
        if (isFinal(error)) continue
        // A server on the way may have given up before the marketplace has: asking again could charge twice.
        for (const pause of [3_000, 10_000]) {
          const found = findIn(await running.lookAgain(pause))
          if (found) return found.seconds
        }
        return 0
      }
    }
    return 0
  }

  async #try(work: () => Promise<void>, isBeginning = false) {
    try {
      await work()
    } catch {
      if (!this.live.parts.running.hasEnded) this.listener.onRefused(isBeginning)
    }
  }
}
