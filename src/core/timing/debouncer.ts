import { type Clock, type Release, systemClock } from '#core/controller/lifetime.ts'

/**
 * Runs the last of the actions that come in quick succession, once nothing has come for a while. Give it to the lifetime
 * of its owner, as in `this.lifetime.own(new Debouncer(500, clock))`: it ends with it.
 */
export class Debouncer {
  #pending?: { action: () => void; cancel: Release }

  constructor(
    readonly milliseconds: number,
    private readonly clock: Clock = systemClock,
  ) {}

  run(action: () => void) {
    this.cancel()
    this.#pending = { action, cancel: this.clock.after(this.milliseconds, () => this.flush()) }
  }

  /** Runs now what is pending. */
  flush() {
    const pending = this.#pending
    this.cancel()
    pending?.action()
  }

  cancel() {
    this.#pending?.cancel()
    this.#pending = undefined
  }

  close() {
    this.cancel()
  }
}
