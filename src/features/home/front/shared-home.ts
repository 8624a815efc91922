import { Listeners } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { HomeController } from './home-controller.ts'

/**
 * Home's controller outlives its page, so that the customer finds home as it was left. A visitor who signs in gets another
 * one, which has places for what only customers have.
 */
export class SharedHome {
  readonly #make: () => HomeController
  readonly #listeners = new Listeners()
  readonly listen = this.#listeners.listen
  #controller: HomeController | undefined
  /** Where home and its rows stood, by their names. */
  places = new Map<string, number>()

  constructor(user: StoredUser, make: () => HomeController) {
    this.#make = make
    user.listen((customer) => {
      if (!customer || !this.#controller?.isOfVisitor) return
      this.#controller.close()
      this.#controller = undefined
      this.places = new Map()
      this.#listeners.tell()
    })
  }

  readonly current = (): HomeController => {
    this.#controller ??= this.#make()
    return this.#controller
  }
}

export const sharedHome = new Token<SharedHome>('SharedHome')
