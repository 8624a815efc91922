import type { Stateful } from './hooks.ts'
import { Listeners } from './listeners.ts'

/** For a service that outlives screens and whose state several of them follow. */
export abstract class SharedState<State> implements Stateful<State> {
  readonly #listeners = new Listeners<State>()
  readonly listen = this.#listeners.listen
  #state: State

  constructor(initial: State) {
    this.#state = initial
  }

  get state() {
    return this.#state
  }

  protected tell(state: State) {
    this.#state = state
    this.#listeners.tell(state)
  }
}
