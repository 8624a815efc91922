import type { Clock } from '#core/controller/index.ts'
import { Lifetime } from '#core/controller/index.ts'
import type { AppLogger } from '#core/logger/app-logger.ts'
import { type ConnectivityWatcher, firstPause, nextChance, nextPause } from '#core/network/index.ts'
import {
  type RealTime,
  type RealTimeConnection,
  type RealTimeEvent,
  type TimeToken,
  tokensPerSecond,
} from '#core/realtime/index.ts'
import { within } from '#core/timing/index.ts'
import type { ChatSession, ChatSessionChannelNames } from '#data/models/chat-session.ts'
import {
  type ClientType,
  MessageStateAction,
  type MessageUpdate,
  PresenceState,
  type SystemUpdate,
  VixoEnvelopeContent,
  VixoMessageAction,
} from '#data/models/realtime.ts'
import { isOver } from '../session/unfinished-chat.ts'
import { Kept } from './kept.ts'
import { type Letter, Outbox, type Progress } from './outbox.ts'
import { mapMessageUpdate, mapSystemUpdate, momentOf } from './updates.ts'

/** Who speaks on the channels, and to whom. */
interface Correspondents {
  readonly clientUuid: string
  readonly userId: number
  readonly username: string | null
  readonly advisorName: string | null
}

interface Surroundings {
  readonly realTime: Pick<RealTime, 'connect'>
  readonly connectivity: Pick<ConnectivityWatcher, 'isOffline' | 'listenForNews'>
  readonly clock: Clock
  readonly logger: Pick<AppLogger, 'info'>
  /** What the marketplace says of the session by now. */
  look(): Promise<ChatSession>
}

/** A session of which nobody hears for so many seconds is over for the marketplace. An outage of a minute mustn't end it. */
const presence = { presenceTimeout: 60, heartbeatInterval: 5 }
/** In ms. The meter runs while the customer waits for words that don't come. */
const longestSilence = 20_000
/** In ms. */
const lastWords = 2_500
/** In ms. So long a line that had to wait is held back until it is known whether the chat goes on. */
const longestLook = 2_000
/** The channels are new, and the session was created a moment ago. */
const lookBack = 120n * tokensPerSecond

/** The channels of one session, from its creation to its end. What comes before a page listens is kept for it. */
export class ChatChannelService {
  readonly systemUpdates = new Kept<SystemUpdate>()
  readonly messageUpdates = new Kept<MessageUpdate>()
  /** How the customer's own lines get on. */
  readonly progress = new Kept<Progress>()
  /** Something may have happened unheard: ask the marketplace how the session stands. */
  readonly doubts = new Kept<true>()
  /** When the chat ended, once that is known. What came later reached nobody, though the channel took it. */
  endedAt: TimeToken | null = null

  readonly #lifetime: Lifetime
  readonly #outbox: Outbox
  readonly #known = new Set<string>()
  /** Receipts that haven't got through. They go along with the next one. */
  readonly #receipts: { kind: VixoMessageAction; token: TimeToken }[] = []
  #connection!: RealTimeConnection
  #names!: ChatSessionChannelNames
  #lastToken = 0n
  #isLeaving = false
  #reading?: Promise<void>
  /** How far the service's clock is ahead of this device's, in ms. */
  #timeDifference = 0

  constructor(
    private readonly session: ChatSession,
    private readonly who: Correspondents,
    private readonly surroundings: Surroundings,
  ) {
    this.#lifetime = new Lifetime(surroundings.clock)
    this.#outbox = this.#lifetime.own(
      new Outbox({
        ...surroundings,
        publish: (letter) => this.#sendLine(letter),
        find: ({ messageId, writtenAt }) => this.#find(messageId, writtenAt),
        isOver: () => this.#isOver(),
        tell: (progress) => this.progress.tell(progress),
      }),
    )
  }

  /** Hears everything since the session was created. */
  async connectChatChannels() {
    const { session, who, surroundings } = this
    const { channels } = session
    if (!channels) throw new Error('The session has no channels.')
    const { subscribeKey, publishKey, authKey, channelNames } = channels
    this.#names = channelNames
    this.#connection = await surroundings.realTime.connect(
      { subscribeKey, publishKey, authKey, userId: who.clientUuid, ...presence, longestSilence },
      {
        onEvent: (event) => this.#hear(event),
        onMissed: () => this.#catchUp(),
        onRefused: () => this.doubts.tell(true),
      },
    )
    if (this.#lifetime.isClosed) return this.#connection.close()
    this.#lifetime.own(this.#connection)
    const now = await this.#askTime()
    this.#timeDifference = momentOf(now) - surroundings.clock.now()
    this.#lastToken = now - lookBack
    this.#connection.subscribe([channelNames.chatChannel, channelNames.systemChannel], { since: this.#lastToken })
  }

  /** The service's own time, or this device's where the answer doesn't come. */
  async #askTime(): Promise<TimeToken> {
    const { clock } = this.surroundings
    const answer = await within(3_000, this.#connection.now(), clock).catch(() => undefined)
    return answer ?? BigInt(clock.now()) * 10_000n
  }

  /** The real-time service's time, by which both sides' lines are dated. */
  currentRealtimeTime() {
    return this.surroundings.clock.now() + this.#timeDifference
  }

  async setPresenceState(clientType: ClientType) {
    const state = new PresenceState({ clientType, username: this.who.username })
    return PresenceState.fromJson(await this.#connection.setPresenceState(this.#names.chatChannel, state.toJson()))
  }

  /** Its progress is told under the message's id. */
  publishChatMessage(messageId: string, body: string) {
    this.#outbox.send(messageId, body, this.currentRealtimeTime())
  }

  publishTypingState(state: MessageStateAction) {
    const body = MessageStateAction.of(state)
    return this.#publish('state', body, crypto.randomUUID(), this.currentRealtimeTime())
  }

  /** Nobody waits for it. */
  addMessageReceipt(kind: VixoMessageAction, token: TimeToken) {
    this.#receipts.push({ kind, token })
    for (const receipt of this.#receipts.splice(0)) {
      const action = { type: 'receipt', value: VixoMessageAction.of(receipt.kind).receipt }
      this.#connection
        .addAction(this.#names.chatChannel, receipt.token, action)
        .catch(() => void this.#receipts.push(receipt))
    }
  }

  /**
   * Gives what the customer has just written a moment to get through, unless that `isTooLate`. Answers with the moment, if
   * there is one.
   */
  leaveChatChannels({ isTooLate = false } = {}): Promise<void> | undefined {
    this.#isLeaving = true
    if (isTooLate) this.#outbox.close()
    const { rest } = this.#outbox
    if (rest === undefined) return void this.#lifetime.close()
    return within(lastWords, rest, this.surroundings.clock).then(() => {
      this.endedAt ??= BigInt(this.currentRealtimeTime()) * 10_000n
      this.#lifetime.close()
    })
  }

  #publish(type: 'chat' | 'state', body: string, messageId: string, timestamp: number) {
    const message = new VixoEnvelopeContent.message({
      body,
      timestamp,
      from: this.who.username,
      to: this.who.advisorName,
      type,
      fromUserId: this.who.userId,
      messageId,
    })
    return this.#connection.publish(this.#names.chatChannel, message.toJson(), { isKept: type === 'chat' })
  }

  async #find(messageId: string, writtenAt: number) {
    const after = BigInt(writtenAt) * 10_000n - tokensPerSecond
    const events = await this.#connection.fetchHistory(this.#names.chatChannel, after)
    return events.find(({ payload }) => messageIdOf(payload) === messageId)?.token
  }

  /** Each event counts once, whether it comes over the channel or from its history. */
  #hear(event: RealTimeEvent) {
    const name = `${event.kind} ${event.token}`
    if (this.#lifetime.isClosed || this.#known.has(name)) return
    this.#known.add(name)
    if (event.token > this.#lastToken) this.#lastToken = event.token
    // What it says is private, so no log shows it.
    this.surroundings.logger.info(`Message received: ${name}`)
    try {
      if (event.channel === this.#names.systemChannel) this.#hearSystem(event)
      else this.#hearChat(event)
    } catch {
      // One that can't be read takes nothing from the others.
      this.surroundings.logger.info(`It can't be read: ${name}`)
    }
  }

  #hearSystem(event: RealTimeEvent) {
    const update = event.sender === this.who.clientUuid ? null : mapSystemUpdate(event, this.session.id)
    if (update?.variant === 'chatEnd') this.endedAt = event.token
    if (update) this.systemUpdates.tell(update)
  }

  #hearChat(event: RealTimeEvent) {
    const isMe = event.sender === this.who.clientUuid
    const update = mapMessageUpdate(event, isMe)
    if (update?.variant === 'newMessage') this.addMessageReceipt('received', event.token)
    if (isMe) this.#outbox.noteArrival(messageIdOf(event.payload) ?? '', event.token)
    else if (update) this.messageUpdates.tell(update)
  }

  async #isOver() {
    const { look, clock } = this.surroundings
    // Last words have no time to wait for it.
    if (this.#isLeaving) return false
    const session = await within(longestLook, look(), clock).catch(() => undefined)
    if (!session || !isOver(session)) return false
    this.doubts.tell(true)
    return true
  }

  #catchUp() {
    this.doubts.tell(true)
    this.#reading ??= this.#readMissed().finally(() => {
      this.#reading = undefined
    })
  }

  async #readMissed() {
    const since = this.#lastToken
    for (let pause = firstPause; !this.#lifetime.isClosed; pause = nextPause(pause)) {
      try {
        const missed = await this.#connection.fetchHistory(this.#names.chatChannel, since)
        for (const event of missed) this.#hear(event)
        return
      } catch {
        await nextChance(this.surroundings, pause)
      }
    }
  }

  /** The channel brings every line back. If it doesn't, it may keep the advisor's from the customer, too. */
  async #sendLine({ body, messageId, writtenAt }: Letter) {
    const token = await this.#publish('chat', body, messageId, writtenAt).catch((error) => {
      // The reason may be that the chat is over.
      this.doubts.tell(true)
      throw error
    })
    this.#lifetime.after(5_000, () => this.#known.has(`message ${token}`) || this.#catchUp())
    return token
  }
}

const messageIdOf = (payload: unknown) => (Object(payload) as { MessageId?: string }).MessageId
