import { type Clock, systemClock } from '#core/controller/lifetime.ts'

/** Goes on after so many ms. With a controller's lifetime for a timer, it never does once that has ended. */
export const pause = (milliseconds: number, timer: Pick<Clock, 'after'> = systemClock) =>
  new Promise<void>((resolve) => {
    timer.after(milliseconds, resolve)
  })
