import type { Clock } from './clock.ts'

/** Stands still until the test moves it. Its timers run on the way, in order. */
export class TestClock implements Clock {
  readonly #timers = new Set<{ at: number; every?: number; run: () => void }>()

  constructor(public time = Date.parse('2026-12-31T12:00:00Z')) {}

  now() {
    return this.time
  }

  after(ms: number, run: () => void) {
    return this.#start({ at: this.time + ms, run })
  }

  every(ms: number, run: () => void) {
    return this.#start({ at: this.time + ms, every: ms, run })
  }

  #start(timer: { at: number; every?: number; run: () => void }) {
    this.#timers.add(timer)
    return () => void this.#timers.delete(timer)
  }

  pass(ms: number) {
    const end = this.time + ms
    const next = () => [...this.#timers].sort((a, b) => a.at - b.at).find(({ at }) => at <= end)
    for (let timer = next(); timer; timer = next()) {
      this.time = timer.at
      if (timer.every) timer.at += timer.every
      else this.#timers.delete(timer)
      timer.run()
    }
    this.time = end
  }
}
