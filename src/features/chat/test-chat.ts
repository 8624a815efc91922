import { expect, vi } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { graphqlClient } from '#core/network/index.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
// Loaded ahead: the true time that it takes must not use up the test's.
import '#core/realtime/client.ts'
import { RealTime } from '#core/realtime/index.ts'
import { getClientUuid } from '#core/storage/index.ts'
import { text } from '#core/values/index.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import { draftOf } from '#data/customer/draft.ts'
import { phones } from '#data/customer/phones.ts'
import { registerPhones } from '#data/customer/register-phones.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { userAccounts } from '#data/customer/user-accounts.ts'
import { type ArrangedChat, ArrangedChatResponse } from '#data/models/calls-and-arranged-chats.ts'
import type { SessionReason } from '#data/models/chat-session.ts'
import { Listing } from '#data/models/listing.ts'
import { registerHistoryServices, sessionFeedback, transactions } from '#features/history/index.ts'
import { ChatInitiationController, type Outcome } from './connect/chat-initiation-controller.ts'
import type { LiveChat } from './live-chat.ts'
import { Transcripts } from './past/transcripts.ts'
import { ChatSessionRepository } from './session/chat-sessions.ts'
import { UnfinishedChats } from './session/unfinished-chat.ts'
import { ChatSessionController } from './talk/chat-session-controller.ts'
import type { Destination } from './talk/farewell.ts'

const address = 'http://localhost/sandbox/realtime'
/** In seconds: the client takes no longer one. */
const longestTimeout = 300

type Manner = Partial<Record<'asked for a chat' | 'in a chat' | 'time left', string>>

/** A customer with a paid chat, and an advisor of the local marketplace. The test moves the clock for both. */
export class TestChat {
  readonly marketplace = new TestMarketplace()
  /** What the session's log was told. */
  readonly logged: string[] = []
  /** What the phone showed while the customer was in another app. */
  readonly notifications: string[] = []
  listing!: Listing
  isPostPay = false
  live?: LiveChat
  readonly #realTime = new RealTime({
    address,
    retries: { retryMaxAttempts: 0, retryMaxDelaySeconds: 30 },
    ...this.marketplace,
  })
  readonly #surroundings = this.#surround()

  /** Signed in, with an advisor who is free. */
  static async begin(manner: Manner = {}) {
    const chat = new TestChat()
    const { control, clock, api, fetch } = chat.marketplace
    vi.stubGlobal('fetch', fetch)
    await chat.marketplace.signIn()
    await chat.marketplace.connectivity.start()
    control.choose('Advisors', 'everybody', 'come and go', 'no')
    await clock.advance(130_000)
    chat.listing = await api.get('Listing', Listing, { query: { id: 20001 } })
    chat.choose('state', 'available')
    for (const [setting, choice] of Object.entries(manner)) chat.choose(setting, choice)
    return chat
  }

  #surround() {
    const { api, store, services, phone, connectivity, clock, events } = this.marketplace
    services.load(registerPhones)
    services.load(registerHistoryServices)
    const sessions = new ChatSessionRepository(api, phone.name)
    const user = services.get(storedUser)
    const balance = services.get(customerBalance)
    return {
      ...{ sessions, store, connectivity, phone, clock },
      unfinished: new UnfinishedChats({ user, sessions, store, balance, connectivity, clock }),
      transcripts: new Transcripts(api, user),
      user,
      accounts: services.get(userAccounts),
      phones: services.get(phones),
      analytics: { trackEvent: (...event: (typeof events)[number]) => void events.push(event) },
      log: { logInformation: (text: string) => void this.logged.push(text), logError: () => {} },
      logger: { info: () => {}, error: () => {} },
      realTime: {
        connect: (keys, listener) => this.#realTime.connect({ ...keys, presenceTimeout: longestTimeout }, listener),
      } as RealTime,
    }
  }

  get unfinished() {
    return this.#surroundings.unfinished
  }

  choose(setting: string, choice: string) {
    this.marketplace.control.choose('Advisors', this.listing.advisor!.name!, setting, choice)
  }

  /** Waits in the advisor's line, until it is the customer's turn. */
  async arrange(): Promise<ArrangedChat> {
    const { control, services, api } = this.marketplace
    this.choose('state', 'busy')
    const ask =
      'mutation Ask($request: MakeAdvisorConversationRequest!) { requestAdvisorConversation(request: $request) { id } }'
    const request = { listingId: String(this.listing.id), forConversationType: 'CHAT' }
    const { data } = await services.get(graphqlClient).run(ask, { request })
    const { id } = (data as { requestAdvisorConversation: { id: string } }).requestAdvisorConversation
    control.choose('Places in line', `customer@example.com: ${this.listing.advisor!.name}`, 'state', 'ready')
    return (await api.get(`arranged-chats/${id}`, ArrangedChatResponse))!
  }

  /** Asks the advisor. */
  connect(arrangedChat?: ArrangedChat) {
    const { listing, isPostPay } = this
    const payload = { listing, isPostPay, webtrackId: '225', paymentMethod: {} as never, arrangedChat }
    const controller = new ChatInitiationController(this.#surroundings, payload)
    controller.add({ type: 'opened' })
    return controller
  }

  /** The first talk of a test: the advisor accepts, and the page opens. */
  async talk() {
    const connecting = this.connect()
    await expect.poll(() => connecting.state.waitDuration).toBe(90)
    const { live } = (await this.outcome(connecting)) as { live: LiveChat }
    this.live = live
    connecting.close()
    const controller = this.open()
    await expect.poll(async () => (await this.session()).status).toBe('consumerJoined')
    return controller
  }

  /** The page of the talk. */
  open() {
    const { services } = this.marketplace
    const controller = new ChatSessionController(this.live!, {
      ...this.#surroundings,
      lifeCycle: this.marketplace.phone.lifeCycle,
      draft: draftOf(services, 'line', text),
      feedback: services.get(sessionFeedback),
      transactions: services.get(transactions),
      notifications: {
        showChatNotification: async (title) => !!this.notifications.push(title),
        cancelChatNotification: async () => void this.notifications.push('cancelled'),
      },
    })
    controller.add({ type: 'opened' })
    return controller
  }

  /** How the wait ends. Time passes until it does. */
  async outcome(connecting: ChatInitiationController): Promise<Outcome> {
    return this.#next(() => connecting.state.outcome?.take())
  }

  async destination(talk: ChatSessionController): Promise<Destination> {
    return this.#next(() => talk.state.destination?.take())
  }

  async #next<T>(look: () => T | undefined): Promise<T> {
    let found = look()
    for (let second = 0; found === undefined && second < 100; second++) {
      await this.pass(1)
      found = look()
    }
    return found!
  }

  /** Lets time pass. What the real-time client does meanwhile needs a moment of the true one. */
  async pass(seconds: number) {
    for (let left = seconds; left > 0; left -= longestTimeout / 2) {
      await this.marketplace.clock.advance(Math.min(left, longestTimeout / 2) * 1000)
      await this.#showPresence()
    }
    await new Promise((resolve) => setTimeout(resolve, 5))
    await settled()
  }

  /** The client's own heartbeats don't follow the test's clock. */
  async #showPresence() {
    const { channels } = this.live?.parts.running.session ?? {}
    if (!channels) return
    const { subscribeKey, authKey, channelNames } = channels
    const query = new URLSearchParams({ auth: authKey, uuid: await getClientUuid(this.marketplace.store) })
    const path = `v2/presence/sub-key/${subscribeKey}/channel/${channelNames.chatChannel}/heartbeat`
    await fetch(`${address}/${path}?${query}&heartbeat=${longestTimeout}`).catch(() => {})
  }

  /** The newest session, as the marketplace has it. */
  async session() {
    const { sessions, user } = this.#surroundings
    return sessions.fetchChatSession(await user.getStoredUserId(), this.live!.parts.running.id)
  }

  /** The marketplace ends the session by itself. */
  async endBy(reason: SessionReason) {
    const { sessions, user } = this.#surroundings
    const session = await this.session()
    await sessions.updateChatSession(await user.getStoredUserId(), session.with({ status: 'ended', endReason: reason }))
  }

  /** The ends that were booked. */
  get #ends() {
    return this.marketplace.control.reports
      .filter(({ service, name }) => service === 'ledger' && name.endsWith('ends'))
      .map(({ content }) => content as { reason: number; bill: object | null })
  }

  /** Why sessions ended, by the marketplace's numbers. */
  get ends() {
    return this.#ends.map(({ reason }) => reason)
  }

  /** What the customer has paid for. */
  get bills() {
    return this.#ends.flatMap(({ bill }) => bill ?? [])
  }

  /** What the customer has written in the chat, once it is over. */
  async written() {
    const { transcripts, user } = this.#surroundings
    const id = await user.getStoredUserId()
    const lines = await transcripts.fetchTranscriptMessages(this.listing.advisor!.id!, this.live!.parts.running.id)
    return lines.filter(({ fromId }) => fromId === id).map(({ message }) => message)
  }

  /** The phone loses its network, or finds it again. */
  setOnline(isOnline: boolean) {
    this.marketplace.control.isOffline = !isOnline
    this.marketplace.phone.connectivity.happen(isOnline ? 'wifi' : 'none')
  }

  /** The customer has nothing, and pays later by the card. */
  payLater() {
    this.marketplace.control.choose('Customers', 'customer@example.com', 'may pay later', 'yes')
    this.setBalance('$0.00')
    this.isPostPay = true
  }

  get charges() {
    return this.marketplace.control.reports.filter(({ name }) => name.includes('adds $'))
  }

  setBalance(balance: '$0.00' | '$100.00') {
    this.marketplace.control.choose('Customers', 'customer@example.com', 'balance', balance)
  }
}
