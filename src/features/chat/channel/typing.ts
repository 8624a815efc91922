import type { Clock } from '#core/controller/index.ts'
import { Lifetime } from '#core/controller/index.ts'
import { Debouncer } from '#core/timing/index.ts'
import { MessageStateAction } from '#data/models/realtime.ts'

const restAfter = 5_000

/** Tells the advisor whether the customer types: once when they begin, once when they pause, and once when they have sent. */
export class MessageStateTracker {
  readonly #lifetime: Lifetime
  readonly #keys: Debouncer
  readonly #rest: Debouncer
  #state: MessageStateAction = 'active'
  #isPublishing = false
  #next?: MessageStateAction

  constructor(
    clock: Clock,
    private readonly publish: (state: MessageStateAction) => Promise<unknown>,
    private readonly log: (text: string) => void,
  ) {
    this.#lifetime = new Lifetime(clock)
    this.#keys = this.#lifetime.own(new Debouncer(100, clock))
    this.#rest = this.#lifetime.own(new Debouncer(restAfter, clock))
  }

  registerActivity() {
    this.#keys.run(() => {
      this.#change('composing')
      this.#rest.run(() => this.#change('paused'))
    })
  }

  /** The line is out. What the last key has left behind must not bring the dots back. */
  stopTyping() {
    this.#keys.cancel()
    this.#rest.cancel()
    this.#change('inactive')
  }

  close() {
    this.#lifetime.close()
  }

  #change(state: MessageStateAction) {
    if (state === this.#state) return
    this.#state = state
    if (state !== 'inactive') this.log(`Message State Action changed to: ${MessageStateAction.of(state)}`)
    void this.#tell(state)
  }

  /** One at a time, so that none overtakes another. Of those that wait only the newest is still true. */
  async #tell(state: MessageStateAction) {
    this.#next = state
    if (this.#isPublishing) return
    this.#isPublishing = true
    while (this.#next && !this.#lifetime.isClosed) {
      const next = this.#next
      this.#next = undefined
      // Nobody misses a state that is lost: the next one, or the line itself, puts it right.
      await this.publish(next).catch(() => {})
    }
    this.#isPublishing = false
  }
}
