import type PubNub from 'pubnub'
import { type Clock, Lifetime, systemClock } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { ConnectivityWatcher } from '#core/network/index.ts'
import type { Phone } from '#core/platform/index.ts'

/** What the marketplace hands out together with the names of channels. */
export interface RealTimeKeys {
  readonly subscribeKey: string
  readonly publishKey?: string | null
  readonly authKey?: string | null
  /** As whom the others on a channel see this app. */
  readonly userId: string
}

export interface RealTimeConnection {
  /** Subscribes, publishes and tells of both, see its documentation. */
  readonly client: PubNub
  close(): void
}

interface Surroundings {
  readonly address: string
  /** How often a lost connection is tried again in one go, and the seconds between two tries at most. */
  readonly retries: { readonly retryMaxAttempts: number; readonly retryMaxDelaySeconds: number }
  readonly phone: Pick<Phone, 'lifeCycle'>
  readonly connectivity: Pick<ConnectivityWatcher, 'listenForNews'>
  readonly clock?: Clock
}

/** The way to the publish/subscribe service. Its client is loaded with the first connection. */
export class RealTime {
  readonly #surroundings: Surroundings

  constructor(surroundings: Surroundings) {
    this.#surroundings = surroundings
  }

  /** The connection comes back by itself after any outage, and then tells what was missed meanwhile. */
  async connect({ subscribeKey, publishKey, authKey, userId }: RealTimeKeys): Promise<RealTimeConnection> {
    const { default: PubNub } = await import('pubnub')
    const { address, retries, phone, connectivity, clock = systemClock } = this.#surroundings
    const { host, pathname, protocol } = new URL(address)
    // The policy would also repeat what the service refuses, such as a message that was sent already.
    const { Subscribe, Presence, ...others } = PubNub.Endpoint
    const client = new PubNub({
      subscribeKey,
      publishKey: publishKey ?? undefined,
      authKey: authKey ?? undefined,
      userId,
      origin: host + pathname.replace(/\/$/, ''),
      ssl: protocol === 'https:',
      // The app has its own view of the network, and the client's listeners would outlive it.
      listenToBrowserNetworkEvents: false,
      retryConfiguration: PubNub.ExponentialRetryPolicy({
        minimumDelay: 2,
        maximumDelay: retries.retryMaxDelaySeconds,
        maximumRetry: retries.retryMaxAttempts,
        excluded: Object.values(others),
      }),
    })

    const lifetime = new Lifetime(clock)
    /** A request that was sent before the phone slept, or into another network, may never be answered. */
    const startOver = () => {
      client.disconnect(true)
      client.reconnect()
    }
    lifetime.onClose(phone.lifeCycle.listen((state) => state === 'resumed' && startOver()))
    lifetime.onClose(connectivity.listenForNews((state) => state === 'CONNECTED' && startOver()))
    const { PNConnectionErrorCategory, PNDisconnectedUnexpectedlyCategory } = PubNub.CATEGORIES
    let cancelNextTry = () => {}
    client.addListener({
      status: ({ category }) => {
        cancelNextTry()
        // The client has given up, and would stay silent.
        if (category === PNConnectionErrorCategory || category === PNDisconnectedUnexpectedlyCategory)
          cancelNextTry = lifetime.after(retries.retryMaxDelaySeconds * 1000, () => client.reconnect())
      },
    })
    return {
      client,
      close() {
        lifetime.close()
        client.destroy()
      },
    }
  }
}

export const realTime = new Token<RealTime>('RealTime')
