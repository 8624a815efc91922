import type { Clock } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ConnectivityWatcher, isRefusal, nextChance, orNothing } from '#core/network/index.ts'
import { claim, whenUnclaimed } from '#core/platform/window-claims.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { within } from '#core/timing/index.ts'
import { int, record } from '#core/values/index.ts'
import type { CustomerBalance } from '#data/customer/customer-balance.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { type ChatSession, SessionReason } from '#data/models/chat-session.ts'
import type { ChatSessionRepository } from './chat-sessions.ts'

/** A session that the marketplace doesn't know to be over, and why it is, or would be. */
export class UnfinishedChat extends record('UnfinishedChat', {
  userId: int,
  sessionId: int,
  reason: SessionReason,
}) {}

interface Surroundings {
  readonly user: Pick<StoredUser, 'getStoredUser' | 'listen'>
  readonly sessions: ChatSessionRepository
  readonly store: SecuredStore
  readonly balance: Pick<CustomerBalance, 'refresh'>
  readonly connectivity: Pick<ConnectivityWatcher, 'listenForNews'>
  readonly clock: Clock
}

const shortestPause = 1_000
const longestPause = 60_000
/** So long an answer is waited for before the same is asked again: meanwhile the meter may run. */
const patience = 5_000

/**
 * Sees to it that no meter runs on after the customer has left, whatever the network does and even if the app is gone. It
 * writes down each session from its creation on, and asks for its end until the marketplace has confirmed or refused it.
 */
export class UnfinishedChats {
  readonly #surroundings: Surroundings

  constructor(surroundings: Surroundings) {
    this.#surroundings = surroundings
  }

  /** A session that is found open at the next start will be ended then. */
  async note(userId: number, sessionId: number) {
    claim(claimOf(sessionId))
    await this.#keep(new UnfinishedChat({ userId, sessionId, reason: 'clearedStuckSession' }))
  }

  /** `first` asks for the end. If it fails, the same is asked again and again; the answer comes once all is settled. */
  async finish(chat: UnfinishedChat, first: () => Promise<unknown>) {
    const stored = await this.#read().catch(() => null)
    // The customer may have begun another chat, in another window: then the marketplace has ended this one.
    if (!stored || stored.sessionId === chat.sessionId) await this.#keep(chat)
    let isSettled = await this.#settles(first)
    for (let pause = shortestPause; !isSettled; pause = Math.min(pause * 2, longestPause)) {
      await nextChance(this.#surroundings, pause)
      isSettled = await this.#settles(() => this.#endIfOpen(chat))
    }
    await this.#forget(chat)
    // Only now is it paid for, and the customer may be home long since.
    void orNothing(this.#surroundings.balance.refresh())
  }

  /** At the start of the app: ends what its last run has left open, as soon as the customer whose it is is signed in. */
  async finishLeftOver() {
    const chat = await this.#read()
    if (!chat) return
    await this.#isSignedIn(chat.userId)
    await whenUnclaimed(claimOf(chat.sessionId), async () => {
      // Whoever had it may have ended it.
      if ((await this.#read())?.sessionId === chat.sessionId) await this.finish(chat, () => this.#endIfOpen(chat))
    })
  }

  async #isSignedIn(userId: number) {
    const { user } = this.#surroundings
    if ((await user.getStoredUser())?.id === userId) return
    await new Promise<void>((resolve) => {
      const release = user.listen((customer) => {
        if (customer?.id !== userId) return
        release()
        resolve()
      })
    })
  }

  #read() {
    return this.#surroundings.store.read('unfinished_chat', UnfinishedChat)
  }

  async #settles(ask: () => Promise<unknown>): Promise<boolean> {
    try {
      const isAnswered = ask().then(() => true)
      return (await within(patience, isAnswered, this.#surroundings.clock)) ?? false
    } catch (error) {
      return isFinal(error)
    }
  }

  async #endIfOpen({ userId, sessionId, reason }: UnfinishedChat) {
    const { sessions } = this.#surroundings
    const session = await sessions.fetchChatSession(userId, sessionId)
    if (isOver(session)) return
    await sessions.updateChatSession(userId, session.with({ status: 'ended', endReason: reason }))
  }

  /** A store that can't be written to must not keep the session from being ended. */
  #keep(chat: UnfinishedChat) {
    return this.#surroundings.store.put('unfinished_chat', chat).catch(() => {})
  }

  /** Meanwhile another session may stand there. */
  async #forget({ sessionId }: UnfinishedChat) {
    const { store } = this.#surroundings
    const stored = await this.#read().catch(() => null)
    if (stored?.sessionId === sessionId) await store.remove('unfinished_chat').catch(() => {})
  }
}

export const isOver = ({ status }: ChatSession) =>
  status === 'ended' || status === 'declined' || status === 'requestTimedOut'

/** The marketplace has answered, and won't answer otherwise: the session is over already, or isn't this customer's. */
export const isFinal = (error: unknown) => isRefusal(error) && error.code !== 429

/** While a window has the chat, no other one ends it. */
const claimOf = (sessionId: number) => `chat ${sessionId}`

export const unfinishedChats = new Token<UnfinishedChats>('UnfinishedChats')
