import { Token } from '#core/locator/service-locator.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { HomeController } from './home-controller.ts'

/**
 * Home's controller outlives its page, so that the customer finds home as it was left. Another customer, or a visitor,
 * gets another one: nothing that was asked for before reaches them.
 */
export class SharedHome {
  readonly #user: StoredUser
  readonly #make: () => HomeController
  readonly #listeners = new Set<() => void>()
  #controller: HomeController | undefined
  /** Null for a visitor, undefined until somebody has looked. */
  #customerId: number | null | undefined
  /** Where home and its rows stood, by their names. */
  places = new Map<string, number>()

  constructor(user: StoredUser, make: () => HomeController) {
    this.#user = user
    this.#make = make
    user.listen((customer) => {
      const before = this.#customerId
      this.#customerId = customer?.id ?? null
      if (!this.#controller || before === undefined || before === this.#customerId) return
      this.#controller.close()
      this.#controller = undefined
      this.places = new Map()
      for (const listener of [...this.#listeners]) listener()
    })
  }

  readonly current = (): HomeController => {
    if (!this.#controller) {
      this.#controller = this.#make()
      void this.#user.hasStoredUser().then(() => {
        this.#customerId ??= this.#user.state?.id ?? null
      })
    }
    return this.#controller
  }

  readonly listen = (listener: () => void) => {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }
}

export const sharedHome = new Token<SharedHome>('SharedHome')
