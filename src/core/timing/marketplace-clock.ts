import { type Clock, systemClock } from '#core/controller/lifetime.ts'
import { Token } from '#core/locator/service-locator.ts'

/** In ms. A reply's date tells whole seconds, and is a moment old when it arrives. */
const tolerance = 3_000

/** Tells the marketplace's time: phones may be minutes off, and what is signed or paid for counts by its clock. */
export class MarketplaceClock implements Clock {
  #ahead = 0

  constructor(private readonly device: Clock = systemClock) {}

  now() {
    return this.device.now() + this.#ahead
  }

  after(ms: number, run: () => void) {
    return this.device.after(ms, run)
  }

  every(ms: number, run: () => void) {
    return this.device.every(ms, run)
  }

  /** Hears what a reply says about when it was sent. */
  learn(date: string | null) {
    const difference = Date.parse(date ?? '') - this.device.now()
    if (Math.abs(difference - this.#ahead) > tolerance) this.#ahead = difference
  }
}

/** For whoever counts, waits or names a time. */
export const clock = new Token<Clock>('Clock')
