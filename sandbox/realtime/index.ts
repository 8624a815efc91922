import { randomUUID } from 'node:crypto'
import { inflateSync } from 'node:zlib'
import { type Context, Hono } from 'hono'
import type { Clock } from '../clock.ts'
import { answer, fieldsOf, jsonOf, refusal } from '../wire.ts'
import { Channels, eventKind, type Heard, type Sending } from './channels.ts'
import { History } from './history.ts'
import { Presence, presenceSuffix } from './presence.ts'

export { eventKind, type Heard } from './channels.ts'
export { presenceSuffix } from './presence.ts'

/** These name the marketplace. What a client may hear and say is decided by its auth key. */
const publishKey = 'sandbox-publish'
const subscribeKey = 'sandbox-subscribe'

/** What a key opens. */
interface Grant {
  readonly channels: ReadonlySet<string>
  readonly readOnly: ReadonlySet<string>
  /** As whom its holder speaks: the first name that it was used with. */
  holder?: string
}

/** A mark on a message, such as a receipt. */
interface Mark {
  channel: string
  sender: string
  messageToken: bigint
  type: string
  value: string
}

/**
 * The publish/subscribe service, as the official client speaks to it. Give the client
 * `{ origin: 'localhost:5173/sandbox/realtime', ssl: false }`.
 */
export class RealTime {
  readonly routes = new Hono().basePath('/sandbox/realtime')
  readonly #channels: Channels
  readonly #presence: Presence
  readonly #history = new History()
  readonly #grants = new Map<string, Grant>()

  constructor(clock: Clock) {
    this.#channels = new Channels(clock)
    this.#presence = new Presence(clock, this.#channels)
    this.#route()
  }

  /** New keys for the marketplace to hand out. They open these channels and no others. */
  grant(channelNames: readonly string[], { readOnly = [] }: { readOnly?: readonly string[] } = {}) {
    const authKey = randomUUID()
    this.#grants.set(authKey, { channels: new Set(channelNames), readOnly: new Set(readOnly) })
    return { publishKey, subscribeKey, authKey }
  }

  /** The keys open nothing any more. */
  revoke({ authKey }: { authKey: string }) {
    this.#grants.delete(authKey)
  }

  /** Sends what the marketplace itself has to say. */
  send(sending: Sending) {
    return this.#channels.send(sending)
  }

  /** Hears every message and mark on a channel; who comes and goes is told on the channel with `presenceSuffix`. */
  listen(channel: string, ear: (heard: Heard) => void) {
    return this.#channels.listen(channel, ear)
  }

  /** Somebody who takes part without a client, because the marketplace plays them. */
  join(channel: string, user: string, state: unknown) {
    this.#presence.touch(channel, user, { timeout: Number.POSITIVE_INFINITY, state })
    return {
      say: (payload: unknown, { isKept = true } = {}) => this.#say({ channel, payload, sender: user }, isKept),
      mark: (messageToken: bigint, type: string, value: string) =>
        void this.#mark({ channel, sender: user, messageToken, type, value }),
      leave: () => this.#presence.leave(channel, user),
      vanish: () => this.#presence.vanish(channel, user),
    }
  }

  #say(sending: Sending & { sender: string }, isKept: boolean) {
    const { channel, payload, sender, meta } = sending
    const token = this.#channels.send(sending)
    if (isKept) this.#history.addMessage(channel, { token, payload, sender, meta })
    return token
  }

  /** Nothing when the same mark is there already. */
  #mark({ channel, sender, messageToken, type, value }: Mark) {
    const token = this.#channels.nextToken()
    if (!this.#history.addAction(channel, { type, value, messageToken, sender, token })) return undefined
    const data = { type, value, messageTimetoken: String(messageToken), actionTimetoken: String(token) }
    const payload = { source: 'actions', version: '1.0', event: 'added', data }
    this.#channels.send({ channel, kind: eventKind.action, sender, payload })
    return data
  }

  #route() {
    const { routes } = this
    routes.get('/time/0', () => answer([Number(this.#channels.nextToken())]))
    routes.get(`/publish/${publishKey}/${subscribeKey}/0/:channels/0/:message`, (context) =>
      this.#publish(context, jsonOf(context.req.param('message'))),
    )
    routes.post(`/publish/${publishKey}/${subscribeKey}/0/:channels/0`, async (context) =>
      this.#publish(context, await contentOf(context)),
    )
    routes.get(`/v2/subscribe/${subscribeKey}/:channels/0`, (context) => this.#subscribe(context))
    for (const history of ['history', 'history-with-actions'])
      routes.get(`/v3/${history}/sub-key/${subscribeKey}/channel/:channels`, (context) => this.#tellHistory(context))
    routes.post(`/v1/message-actions/${subscribeKey}/channel/:channels/message/:token`, (context) =>
      this.#addAction(context),
    )

    const presence = `/v2/presence/sub-key/${subscribeKey}/channel/:channels`
    routes.get(`${presence}/heartbeat`, (context) => {
      const states = jsonOf(context.req.query('state') ?? '{}') as Record<string, unknown>
      for (const channel of this.#channelsOf(context)) {
        const timeout = Number(context.req.query('heartbeat'))
        this.#presence.touch(channel, callerOf(context), { timeout, state: states[channel] })
      }
      return answer(presenceAnswer)
    })
    routes.get(`${presence}/leave`, (context) => {
      for (const channel of this.#channelsOf(context)) this.#presence.leave(channel, callerOf(context))
      return answer({ ...presenceAnswer, action: 'leave' })
    })
    routes.get(`${presence}/uuid/:user/data`, (context) => {
      const state = jsonOf(context.req.query('state') ?? '')
      for (const channel of this.#channelsOf(context))
        this.#presence.setState(channel, context.req.param('user'), state)
      return answer({ ...presenceAnswer, payload: state })
    })
  }

  /** The channels that a request names. Refuses it when its key doesn't open them all, or not for this. */
  #channelsOf(context: Context, { toSpeak = false } = {}): string[] {
    const grant = this.#grants.get(context.req.query('auth') ?? '')
    const names = context.req.param('channels')!.split(',').filter(Boolean)
    const opens = (name: string) => grant?.channels.has(name) && !(toSpeak && grant.readOnly.has(name))
    // A key that only reads may be everybody's.
    const isPersonal = !!grant && grant.readOnly.size < grant.channels.size
    if (isPersonal) grant.holder ??= callerOf(context)
    if (
      !names.every((name) => opens(name.replace(presenceSuffix, ''))) ||
      (isPersonal && grant.holder !== callerOf(context))
    )
      throw refusal(403, { message: 'Forbidden', error: true, service: 'Access Manager', status: 403 })
    return names
  }

  #publish(context: Context, payload: unknown) {
    const [channel = ''] = this.#channelsOf(context, { toSpeak: true })
    const meta = jsonOf(context.req.query('meta') ?? 'null') ?? undefined
    const customType = context.req.query('custom_message_type')
    const isKept = context.req.query('store') !== '0'
    const token = this.#say({ channel, payload, sender: callerOf(context), meta, customType }, isKept)
    return answer([1, 'Sent', String(token)])
  }

  async #subscribe(context: Context) {
    const channels = this.#channelsOf(context)
    const now = this.#channels.nextToken() // taken before the join below, so that newcomers also hear of themselves
    const timeout = Number(context.req.query('heartbeat'))
    for (const channel of channels)
      if (!channel.endsWith(presenceSuffix)) this.#presence.touch(channel, callerOf(context), { timeout })

    const since = BigInt(context.req.query('tt') ?? 0)
    const isFirst = since === 0n // the first answer only says where "now" is
    const events = isFirst ? [] : await this.#channels.eventsAfter(since, channels, context.req.raw.signal)
    const token = isFirst ? now : (events.at(-1)?.token ?? since)
    return answer({ t: { t: String(token), r: 1 }, m: events.map(({ envelope }) => envelope) })
  }

  async #addAction(context: Context) {
    const { type, value } = fieldsOf(await contentOf(context), { type: 'string', value: 'string' })
    const [channel = ''] = this.#channelsOf(context, { toSpeak: true })
    const messageToken = BigInt(context.req.param('token')!)
    const sender = callerOf(context)
    const data = this.#mark({ channel, sender, messageToken, type, value })
    if (!data) throw refusal(409, { status: 409, error: { message: 'Action Already Added', source: 'actions' } })
    return answer({ status: 200, data: { ...data, uuid: sender } })
  }

  #tellHistory(context: Context) {
    const tokenOf = (name: string) => {
      const token = context.req.query(name)
      return token === undefined ? undefined : BigInt(token)
    }
    const range = { start: tokenOf('start'), end: tokenOf('end'), max: Number(context.req.query('max') ?? 25) }
    const channels = this.#channelsOf(context).map((channel) => [
      encodeURIComponent(channel),
      this.#history.messages(channel, range).map(({ token, payload, sender, meta, actions }) => ({
        message: payload,
        timetoken: String(token),
        uuid: sender,
        message_type: null,
        meta: meta ?? '',
        actions,
      })),
    ])
    return answer({ status: 200, error: false, error_message: '', channels: Object.fromEntries(channels) })
  }
}

const presenceAnswer = { status: 200, message: 'OK', service: 'Presence' }

const callerOf = (context: Context) => context.req.query('uuid') ?? ''

/** The client compresses long bodies. */
async function contentOf(context: Context) {
  const bytes = new Uint8Array(await context.req.arrayBuffer())
  const isDeflated = context.req.header('content-encoding') === 'deflate'
  return jsonOf(new TextDecoder().decode(isDeflated ? inflateSync(bytes) : bytes))
}
