import type { Clock, Release } from '#core/controller/index.ts'
import { type ConnectivityWatcher, firstPause, nextChance, nextPause } from '#core/network/index.ts'
import { within } from '#core/timing/index.ts'
import { type ChatSession, type ChatSessionStatus, type SessionReason, statusInLog } from '#data/models/chat-session.ts'
import { ChatFailure, type ChatSessionRepository } from './chat-sessions.ts'
import type { ChatSessionLog } from './session-log.ts'
import { isFinal, isOver, UnfinishedChat, type UnfinishedChats } from './unfinished-chat.ts'

interface Surroundings {
  readonly sessions: ChatSessionRepository
  readonly unfinished: UnfinishedChats
  readonly log: ChatSessionLog
  readonly clock: Clock
  readonly connectivity: Pick<ConnectivityWatcher, 'listenForNews'>
}

/** In ms. So long an answer is waited for before something else is tried. */
const patience = 5_000

/**
 * A session as the marketplace knows it. Its status calls follow each other, so that no late one undoes a newer one, and
 * none follows the end.
 */
export class RunningSession {
  #last: Promise<unknown> = Promise.resolve()
  /** How often a call was given up, and with it all that waited behind it. */
  #givenUp = 0
  #newestCall = 0
  #end?: Promise<void>

  constructor(
    readonly userId: number,
    /** As the marketplace has told it last. */
    public session: ChatSession,
    private readonly surroundings: Surroundings,
  ) {
    void surroundings.unfinished.note(userId, session.id)
  }

  get id() {
    return this.session.id
  }

  get hasEnded() {
    return !!this.#end
  }

  setChatSessionState(status: ChatSessionStatus): Promise<ChatSession> {
    const before = this.#givenUp
    const result = this.#last.then(() => {
      if (this.#givenUp !== before) throw new ChatFailure('noConnectivity')
      if (this.hasEnded) throw new ChatFailure('sessionAlreadyEnded')
      return this.#send(status)
    })
    this.#last = result.catch(() => {})
    return result
  }

  /**
   * Asks for a change until the marketplace has made it. It counts from the moment when it was asked for: `count` is told that
   * moment with each try, and its answer takes it back where nothing came of it. Fails once the change is refused, as after
   * the end; one that had been made before is fine.
   */
  async insistOn(status: ChatSessionStatus, count: (since: number) => Release = () => () => {}) {
    for (let pause = firstPause; ; pause = nextPause(pause)) {
      const askedAt = this.surroundings.clock.now()
      const takeBack = count(askedAt)
      try {
        await this.#change(status)
        return
      } catch (error) {
        takeBack()
        // Only the answer may have been lost, and then the same step is refused the next time.
        if (hasReached(await this.lookAgain(pause), status)) return void count(askedAt)
        if (isFinal(error)) throw error
      }
    }
  }

  #change(status: ChatSessionStatus) {
    return this.answerOf(this.setChatSessionState(status), (session) => {
      this.#last = Promise.resolve()
      this.#givenUp++
      if (hasReached(session, status)) return session
      throw new ChatFailure('noConnectivity')
    })
  }

  /** Nobody waits long for an answer that has got lost: the session itself may tell what came of the call. */
  async answerOf<T extends object>(call: Promise<T>, look: (session: ChatSession) => T | undefined): Promise<T> {
    for (;;) {
      const answer = await within(patience, call, this.surroundings.clock)
      if (answer) return answer
      const session = await this.refresh().catch(() => null)
      const found = session && look(session)
      if (found) return found
    }
  }

  /** Waits for the next chance to hear how the session stands. Fails once the marketplace says nothing of it any more. */
  async lookAgain(pause = firstPause): Promise<ChatSession> {
    for (let next = pause; ; next = nextPause(next)) {
      await nextChance(this.surroundings, next)
      if (this.hasEnded) throw new ChatFailure('sessionAlreadyEnded')
      try {
        const session = await this.refresh()
        if (!this.hasEnded) return session
      } catch (error) {
        if (isFinal(error)) throw error
      }
    }
  }

  /** As the marketplace has it now. */
  async refresh(): Promise<ChatSession> {
    this.session = await this.surroundings.sessions.fetchChatSession(this.userId, this.id)
    return this.session
  }

  /**
   * Ends the session after the last words; only the first reason counts. The answer comes once the marketplace has confirmed
   * it, which may take as long as the network is away.
   */
  end(reason: SessionReason, status: ChatSessionStatus = 'ended', lastWords?: Promise<void>): Promise<void> {
    this.#end ??= this.#finish(reason, status, lastWords)
    return this.#end
  }

  /** The marketplace has said so itself: nothing is left to do. */
  noteOver() {
    this.#end ??= this.surroundings.unfinished.finish(this.#left('unknown'), async () => {})
  }

  #left(reason: SessionReason) {
    return new UnfinishedChat({ userId: this.userId, sessionId: this.id, reason })
  }

  async #finish(reason: SessionReason, status: ChatSessionStatus, lastWords?: Promise<void>) {
    // Nobody pays for the time that their last words need.
    if (lastWords && isMetered(this.session)) this.#last = this.#last.then(() => this.#send('paused')).catch(() => {})
    await lastWords
    await this.surroundings.unfinished.finish(this.#left(reason), async () => {
      // The marketplace has ended it already.
      if (isEndedByAdvisor(reason) && isOver(await this.refresh())) return
      await within(patience, this.#last, this.surroundings.clock)
      await this.#send(status, reason)
    })
  }

  async #send(status: ChatSessionStatus, endReason?: SessionReason) {
    const { userId, id } = this
    const { log, sessions } = this.surroundings
    const text = statusInLog(status)
    const call = ++this.#newestCall
    log.logLifecycleEvent(`Will attempt to set new chat state: ${text}, for user : ${userId}, chatSession: ${id}`)
    try {
      const changed = this.session.with({ status, endReason })
      const { value, address } = await sessions.updateChatSession(userId, changed)
      log.logLifecycleEvent(`Successfully set new chat state: ${text}, for user : ${userId}, chatSession: ${id}`)
      log.logRestResponse(address, value)
      // One that comes late has nothing new to say.
      if (call === this.#newestCall) this.session = value
      return value
    } catch (error) {
      log.logLifecycleEvent(`Did fail to set new state: ${text}, for user: ${userId}, chatSession: ${id}`)
      throw error
    }
  }
}

/** An advisor may have answered before the app hears that they were asked. */
const hasReached = (session: ChatSession, status: ChatSessionStatus) =>
  session.status === status || (status === 'requested' && session.status !== 'created')

const isMetered = ({ status }: ChatSession) => status === 'consumerJoined' || status === 'unPaused'

const endedByAdvisor: readonly SessionReason[] = [
  'advisorEnded',
  'advisorEndedDuringRecharge',
  'advisorEndedRechargeTimeout',
]
export const isEndedByAdvisor = (reason: SessionReason) => endedByAdvisor.includes(reason)
