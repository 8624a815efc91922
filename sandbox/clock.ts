import { clearInterval, clearTimeout, setInterval, setTimeout } from 'node:timers'

/** In milliseconds, as all times here. */
export const day = 24 * 3600_000

/** The time on California's clocks, which mails and offers tell without saying so. */
export const inCalifornia = (at: number) =>
  new Date(at).toLocaleString('sv', { timeZone: 'America/Los_Angeles' }).replace(' ', 'T')

/** Where time comes from: the system's clock when people use the marketplace, one that the test moves in a test. */
export interface Clock {
  now(): number
  after(ms: number, run: () => void): () => void
  every(ms: number, run: () => void): () => void
}

/** Its timers never keep the process alive. */
export const systemClock: Clock = {
  now: () => Date.now(),
  after: (ms, run) => {
    const timer = setTimeout(run, ms).unref()
    return () => clearTimeout(timer)
  },
  every: (ms, run) => {
    const timer = setInterval(run, ms).unref()
    return () => clearInterval(timer)
  },
}
