import type { Clock, Release } from '#core/controller/index.ts'
import type { ConnectivityWatcher } from '#core/network/index.ts'
import type { LifeCycle } from '#core/platform/index.ts'
import type { PushService } from '#core/push/push-service.ts'
import type { LiveChat } from '../live-chat.ts'

interface Surroundings {
  readonly clock: Clock
  readonly lifeCycle: LifeCycle
  readonly connectivity: Pick<ConnectivityWatcher, 'isOffline' | 'listen' | 'watchClosely'>
  /** What the phone shows while the customer is in another app. */
  readonly notifications: Pick<PushService, 'showChatNotification' | 'cancelChatNotification'>
}

interface Listener {
  /** The network has been away for too long. */
  onDisconnected(): void
  /** The customer has been in another app for too long. */
  onLeft(): void
  /** The customer is back in time. */
  onReturned(): void
}

/** How long a chat goes on without its customer. */
const limit = 60_000
const ended = ['Chat Session Ended Due to Your Inactivity', ''] as const

/** Notices that the customer is cut off, or has gone to another app, and doesn't come back in time. */
export class Absence {
  readonly #releases: Release[]
  #offlineSince: number | null = null
  #leftSince: number | null = null
  #isPaused = false
  #cancelOffline: Release = () => {}
  #cancelLeave: Release = () => {}
  /** One after the other: what the phone is still being told can't be taken back. */
  #notices: Promise<unknown> = Promise.resolve()

  constructor(
    private readonly live: LiveChat,
    private readonly listener: Listener,
    private readonly surroundings: Surroundings,
  ) {
    const { lifeCycle, connectivity } = surroundings
    // The moments count: timers sleep with the phone.
    this.#releases = [
      connectivity.watchClosely(),
      connectivity.listen((state) => this.#followNetwork(state === 'DISCONNECTED')),
      lifeCycle.listen((state) => (state === 'paused' ? this.#leave() : this.#return())),
    ]
    if (connectivity.isOffline) this.#followNetwork(true)
    if (live.isAway) this.#leave()
  }

  /** Whoever pays may have to open their bank's app for it. */
  pause() {
    this.#stopCounting()
    this.#isPaused = true
  }

  resume() {
    this.#isPaused = false
    if (this.live.isAway) this.#leave()
  }

  close() {
    this.#stopCounting()
    for (const release of [...this.#releases, this.#cancelOffline]) release()
  }

  #followNetwork(isOffline: boolean) {
    const { clock } = this.surroundings
    const before = this.#offlineSince
    this.#cancelOffline()
    this.#offlineSince = isOffline ? (before ?? clock.now()) : null
    if (isOffline) this.#cancelOffline = clock.after(limit, () => this.listener.onDisconnected())
    else if (before !== null && clock.now() - before >= limit) this.listener.onDisconnected()
  }

  #leave() {
    if (this.#isPaused) return
    const { clock } = this.surroundings
    this.#leftSince = clock.now()
    // Both are handed over now, because nothing of the app may run then.
    const end = new Date(Date.now() + limit)
    this.#notify((phone) =>
      Promise.all([
        phone.showChatNotification('Chat will end soon', 'Chat cannot run in the background for more than 1 min.'),
        phone.showChatNotification(...ended, end),
      ]),
    )
    this.#cancelLeave = clock.after(limit, () => {
      this.#leftSince = null
      // The chat won't end soon any more.
      this.#notify(async (phone) => {
        await phone.cancelChatNotification()
        await phone.showChatNotification(...ended)
      })
      this.listener.onLeft()
    })
  }

  #return() {
    const since = this.#stopCounting()
    if (since === null) return
    if (this.surroundings.clock.now() - since >= limit) this.listener.onLeft()
    else this.listener.onReturned()
  }

  /** Answers since when the customer was away, if that counted. What the phone was to say of it isn't true any more. */
  #stopCounting() {
    const since = this.#leftSince
    this.#cancelLeave()
    this.#leftSince = null
    if (since !== null) this.#notify((phone) => phone.cancelChatNotification())
    return since
  }

  #notify(tell: (phone: Surroundings['notifications']) => Promise<unknown>) {
    this.#notices = this.#notices.then(() => tell(this.surroundings.notifications)).catch(() => {})
  }
}
