import { type Clock, type Release, systemClock } from '#core/controller/lifetime.ts'

/** Lets the first tap of a burst through and drops the others. One guards all the buttons of a screen that need it. */
export class TapThrottle {
  #end?: Release

  constructor(
    readonly milliseconds = 500,
    private readonly clock: Clock = systemClock,
  ) {}

  run(action: () => void) {
    if (this.#end) return
    this.#end = this.clock.after(this.milliseconds, () => {
      this.#end = undefined
    })
    action()
  }

  close() {
    this.#end?.()
  }
}
