import type { Clock, Release } from '#core/controller/index.ts'
import type { ConnectivityWatcher } from '#core/network/index.ts'
import { type ChatSession, type ChatSessionStatus, type SessionReason, statusInLog } from '#data/models/chat-session.ts'
import { firstPause, nextChance, nextPause } from '../next-chance.ts'
import { ChatFailure, type ChatSessionRepository } from './chat-sessions.ts'
import type { ChatSessionLog } from './session-log.ts'
import { isOver, isRefusal, UnfinishedChat, type UnfinishedChats } from './unfinished-chat.ts'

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
    const result = this.#last.then(() => {
      if (this.hasEnded) throw new ChatFailure('sessionAlreadyEnded')
      return this.#send(status)
    })
    this.#last = result.catch(() => {})
    return result
  }

  /**
   * Asks for a change until the marketplace has made it. It counts from the moment when it was asked for: `count` is told that
   * moment with each try, and its answer takes it back where nothing came of it. Fails once the change is refused, as after
   * the end.
   */
  async insistOn(status: ChatSessionStatus, count: (since: number) => Release = () => () => {}) {
    for (let pause = firstPause; ; pause = nextPause(pause)) {
      const askedAt = this.surroundings.clock.now()
      const takeBack = count(askedAt)
      try {
        return await this.#change(status)
      } catch (error) {
        takeBack()
        if (this.hasEnded || isRefusal(error)) throw error
        // Only the answer may have been lost.
        if ((await this.lookAgain(pause)).status === status) return void count(askedAt)
      }
    }
  }

  /** Nobody waits long for a call that has got lost: the session itself tells whether the change was made. */
  async #change(status: ChatSessionStatus) {
    const isAnswered = this.setChatSessionState(status).then(() => true)
    while (!(await Promise.race([isAnswered, this.#after(patience)]))) {
      const session = await this.refresh().catch(() => null)
      if (!session) continue
      this.#last = Promise.resolve()
      if (session.status === status) return
      throw new ChatFailure('noConnectivity')
    }
  }

  #after(ms: number) {
    return new Promise<void>((resolve) => this.surroundings.clock.after(ms, resolve))
  }

  /** Waits for the next chance to hear how the session stands. Fails once the marketplace says nothing of it any more. */
  async lookAgain(pause = firstPause): Promise<ChatSession> {
    for (let next = pause; ; next = nextPause(next)) {
      await nextChance(this.surroundings, next)
      if (this.hasEnded) throw new ChatFailure('sessionAlreadyEnded')
      try {
        return await this.refresh()
      } catch (error) {
        if (isRefusal(error)) throw error
      }
    }
  }

  /** As the marketplace has it now. */
  async refresh(): Promise<ChatSession> {
    this.session = await this.surroundings.sessions.fetchChatSession(this.userId, this.id)
    return this.session
  }

  /**
   * Ends the session; only the first reason counts. The answer comes once the marketplace has confirmed it, which may take
   * as long as the network is away.
   */
  end(reason: SessionReason, status: ChatSessionStatus = 'ended'): Promise<void> {
    this.#end ??= this.#finish(reason, status)
    return this.#end
  }

  /** The marketplace has said so itself: nothing is left to do. */
  noteOver() {
    this.#end ??= this.surroundings.unfinished.finish(this.#left('unknown'), async () => {})
  }

  #left(reason: SessionReason) {
    return new UnfinishedChat({ userId: this.userId, sessionId: this.id, reason })
  }

  async #finish(reason: SessionReason, status: ChatSessionStatus) {
    await this.surroundings.unfinished.finish(this.#left(reason), async () => {
      // The marketplace has ended it already.
      if (isEndedByAdvisor(reason) && isOver(await this.refresh())) return
      await Promise.race([this.#last, this.#after(patience)])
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

const endedByAdvisor: readonly SessionReason[] = [
  'advisorEnded',
  'advisorEndedDuringRecharge',
  'advisorEndedRechargeTimeout',
]
export const isEndedByAdvisor = (reason: SessionReason) => endedByAdvisor.includes(reason)
