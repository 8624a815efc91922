import { type Clock, systemClock } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { ConnectivityWatcher } from '#core/network/index.ts'
import type { Phone } from '#core/platform/index.ts'
import type { RealTimeConnection, RealTimeListener } from './connection.ts'

/** What the marketplace hands out together with the names of channels. */
interface RealTimeKeys {
  readonly subscribeKey: string
  readonly publishKey?: string | null
  readonly authKey?: string | null
  /** As whom the others on a channel see this app. */
  readonly userId: string
  /** After how many seconds of silence the others hear that this app is gone. Without it they hear it late. */
  readonly presenceTimeout?: number
  /** How often it says that it is there, in seconds. Without it, it does so about twice within the time above. */
  readonly heartbeatInterval?: number
  /**
   * In ms. Where nothing has been heard for so long, the service is asked anew: networks forget connections that are idle,
   * and tell nobody.
   */
  readonly longestSilence?: number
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

  async connect(keys: RealTimeKeys, listener: RealTimeListener): Promise<RealTimeConnection> {
    const { RealTimeConnection, PubNub } = await import('./client.ts')
    const { address, retries, phone, connectivity, clock = systemClock } = this.#surroundings
    const { subscribeKey, publishKey, authKey, userId, presenceTimeout, heartbeatInterval, longestSilence } = keys
    const { host, pathname, protocol } = new URL(address)
    // The policy would also repeat what the service refuses, such as a message that was sent already.
    const { Subscribe, Presence, ...others } = PubNub.Endpoint
    const client = new PubNub({
      subscribeKey,
      publishKey: publishKey ?? undefined,
      authKey: authKey ?? undefined,
      userId,
      ...(presenceTimeout && { presenceTimeout }),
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
    // Beside the time-out, the client's constructor takes no notice of it.
    if (heartbeatInterval) client.heartbeatInterval = heartbeatInterval
    const pause = retries.retryMaxDelaySeconds * 1000
    return new RealTimeConnection(client, listener, { phone, connectivity, clock, pause, longestSilence })
  }
}

export const realTime = new Token<RealTime>('RealTime')
