import { type Clock, systemClock } from '#core/controller/lifetime.ts'
import { Token } from '#core/locator/service-locator.ts'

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

  /**
   * A call to the marketplace begins: hand the answer the date of the reply. It tells whole seconds, and is as old as the
   * reply was on its way, which nobody knows. So only what can't be true is put right, and no slow reply turns the clock
   * back while somebody pays by the minute.
   */
  beginCall(): (date: string | null) => void {
    const begunAt = this.device.now()
    return (date) => {
      const now = this.device.now()
      const least = Date.parse(date ?? '') - now
      const most = least + 1000 + (now - begunAt)
      if (this.#ahead < least) this.#ahead = least
      if (this.#ahead > most) this.#ahead = most
    }
  }
}

/** For whoever counts, waits or names a time. */
export const clock = new Token<Clock>('Clock')
