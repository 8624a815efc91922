import { type Clock, systemClock } from '#core/controller/lifetime.ts'

/** What the work brings, or nothing once so many ms have passed: for what nobody should wait for any longer. */
export function within<T>(milliseconds: number, work: Promise<T>, clock: Clock = systemClock): Promise<T | undefined> {
  return new Promise((resolve, reject) => {
    const stopWaiting = clock.after(milliseconds, () => resolve(undefined))
    work.then(resolve, reject).finally(stopWaiting)
  })
}
