import type { Stateful } from './hooks.ts'
import type { Release } from './lifetime.ts'

/** For a service that outlives screens and whose state several of them follow. */
export abstract class SharedState<State> implements Stateful<State> {
  readonly #listeners = new Set<(state: State) => void>()
  #state: State

  constructor(initial: State) {
    this.#state = initial
  }

  get state() {
    return this.#state
  }

  readonly listen = (listener: (state: State) => void): Release => {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  protected tell(state: State) {
    this.#state = state
    for (const listener of [...this.#listeners]) listener(state)
  }
}
