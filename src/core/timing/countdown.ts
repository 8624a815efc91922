import type { Clock, Release } from '#core/controller/lifetime.ts'
import type { LifeCycle } from '#core/platform/phone.ts'

interface Surroundings {
  readonly clock: Clock
  readonly lifeCycle: LifeCycle
}

/**
 * Counts towards a moment. Time that the phone has slept counts: what ended meanwhile ends as soon as the app is back, and
 * only once.
 */
export class Countdown {
  readonly #clock: Clock
  readonly #releases: Release[]
  #cancel: Release = () => {}

  /** Calls `on.second` at once and at every full second until the end, then `on.end`. */
  constructor(
    readonly end: number,
    private readonly on: { second?(left: number): void; end(): void },
    { clock, lifeCycle }: Surroundings,
  ) {
    this.#clock = clock
    this.#releases = [lifeCycle.listen((state) => state === 'resumed' && this.#tick())]
    this.#tick()
  }

  /** The whole seconds that are left, besides the one that runs. */
  get seconds() {
    return secondsUntil(this.end, this.#clock)
  }

  #tick() {
    this.#cancel()
    const left = this.end - this.#clock.now()
    this.on.second?.(this.seconds)
    if (left > 0) {
      this.#cancel = this.#clock.after(left % 1000 || 1000, () => this.#tick())
      return
    }
    this.close()
    this.on.end()
  }

  close() {
    this.#cancel()
    for (const release of this.#releases) release()
  }
}

export const secondsUntil = (end: number, clock: Clock) => Math.max(0, Math.ceil((end - clock.now()) / 1000) - 1)
