import type PubNub from 'pubnub'
import type { TimeToken } from './time-token.ts'

/** Something that came over a channel. Its kind tells how to read the payload. */
export interface RealTimeEvent {
  readonly kind: 'message' | 'action' | 'presence'
  readonly channel: string
  readonly token: TimeToken
  /** As whom it was sent, also where this app sent it itself. */
  readonly sender: string | null
  readonly payload: unknown
}

/** A mark on a message, such as a receipt. */
export interface MessageAction {
  readonly type: string
  readonly value: string
}

/** Hands on all that the client hears, in one form. */
export function listenerOf(hear: (event: RealTimeEvent) => void): PubNub.Listener {
  const tell = (
    kind: RealTimeEvent['kind'],
    { channel, timetoken }: { channel: string; timetoken: string },
    sender: string | undefined,
    payload: unknown,
  ) => hear({ kind, channel, token: BigInt(timetoken), sender: sender ?? null, payload })
  return {
    message: (event) => tell('message', event, event.publisher, event.message),
    // A short message that is never kept: somebody may tell by one that they type.
    signal: (event) => tell('message', event, event.publisher, event.message),
    // Its own token, by which the history knows it.
    messageAction: ({ channel, publisher, event, data }) =>
      tell('action', { channel, timetoken: data.actionTimetoken }, publisher, { event, data }),
    presence: (event) => tell('presence', event, 'uuid' in event ? event.uuid : undefined, event),
  }
}

type KeptMessage = PubNub.History.FetchedMessage & { actions?: PubNub.History.Actions }

/** A message that the service has kept, and what was attached to it, as if they came now. */
export function eventsOf(channel: string, { timetoken, uuid, message, actions = {} }: KeptMessage): RealTimeEvent[] {
  const marks = Object.entries(actions).flatMap(([type, values]) =>
    Object.entries(values).flatMap(([value, givers]) =>
      givers.map(({ uuid: sender, actionTimetoken }): RealTimeEvent => {
        const data = { type, value, uuid: sender, messageTimetoken: String(timetoken), actionTimetoken }
        return { kind: 'action', channel, token: BigInt(actionTimetoken), sender, payload: { event: 'added', data } }
      }),
    ),
  )
  return [{ kind: 'message', channel, token: BigInt(timetoken), sender: uuid ?? null, payload: message }, ...marks]
}
