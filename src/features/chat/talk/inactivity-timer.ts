import type { Clock, Release } from '#core/controller/index.ts'
import type { LifeCycle } from '#core/platform/index.ts'
import { Countdown } from '#core/timing/countdown.ts'

interface Surroundings {
  readonly clock: Clock
  readonly lifeCycle: LifeCycle
}

interface Listener {
  /** Nobody has done anything for three minutes: the customer has until then to say that they are there. */
  onSilence(until: number): void
  onGone(): void
}

const limit = 180_000

/** Notices that nobody is there any more, while the meter runs. */
export class InactivityTimer {
  #lastActivity = 0
  #cancel: Release = () => {}
  #question?: Countdown

  constructor(
    private readonly listener: Listener,
    private readonly surroundings: Surroundings,
  ) {}

  start() {
    this.stop()
    this.#lastActivity = this.surroundings.clock.now()
    this.#wait()
  }

  /** Once the customer has been asked, only their answer counts: then `start` again. */
  noteActivity() {
    this.#lastActivity = this.surroundings.clock.now()
  }

  stop() {
    this.#cancel()
    this.#question?.close()
    this.#question = undefined
  }

  close() {
    this.stop()
  }

  #wait() {
    const { clock } = this.surroundings
    const left = this.#lastActivity + limit - clock.now()
    if (left > 0) {
      this.#cancel = clock.after(left, () => this.#wait())
      return
    }
    const until = clock.now() + limit
    this.#question = new Countdown(until, { end: () => this.listener.onGone() }, this.surroundings)
    this.listener.onSilence(until)
  }
}
