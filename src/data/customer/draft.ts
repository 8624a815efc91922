import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { CustomerEntries } from '#core/storage/customer-entries.ts'
import { type SecuredStore, securedStore } from '#core/storage/index.ts'
import { Debouncer } from '#core/timing/index.ts'
import { equal, json, type Kind, kindOf, map, type Of } from '#core/values/index.ts'
import { type StoredUser, storedUser } from './stored-user.ts'

/** In ms. So much of the last words may get lost where the phone ends the app. */
const rest = 300

/**
 * What a customer is writing in one place of the app, which its name tells from all others. It lies on the device until it
 * has arrived or is given up, also where the marketplace has ended the sign-in meanwhile. It goes at a log-out. Secrets have
 * no drafts. Give it to the lifetime of the controller that writes it.
 */
export class Draft<T> {
  readonly #drafts: CustomerEntries<ReadonlyMap<string, unknown>>
  readonly #kind: Kind<T>
  readonly #typing = new Debouncer(rest)
  #blank?: T
  #customerId?: number

  constructor(
    store: SecuredStore,
    private readonly user: StoredUser,
    private readonly name: string,
    model: Of<T>,
  ) {
    this.#drafts = new CustomerEntries(store, 'drafts', map(json))
    this.#kind = kindOf(model)
  }

  /** Answers `blank` where there is nothing, or nothing that can still be read. */
  async find(blank: T): Promise<T> {
    this.#blank = blank
    try {
      const drafts = await this.#drafts.find(await this.#customer())
      return drafts?.has(this.name) ? this.#kind.read(drafts.get(this.name)) : blank
    } catch {
      return blank
    }
  }

  /** Keeps it once the typing rests: the device isn't written to for each letter. */
  type(text: T) {
    this.#typing.run(() => void this.keep(text))
  }

  keep(text: T): Promise<void> {
    this.#typing.cancel()
    if (equal(text, this.#blank)) return this.drop()
    return this.#change((drafts) => drafts.set(this.name, this.#kind.write(text)))
  }

  /** Where `only` is named, something else that stands there by now stays. */
  drop(only?: T): Promise<void> {
    this.#typing.flush()
    return this.#change((drafts) => {
      if (only === undefined || equal(drafts.get(this.name), this.#kind.write(only))) drafts.delete(this.name)
    })
  }

  close() {
    this.#typing.flush()
  }

  /** Who has begun it: another window may let somebody else sign in meanwhile. */
  async #customer() {
    this.#customerId ??= await this.user.getStoredUserId()
    return this.#customerId
  }

  /** What a full phone doesn't take counts until the app ends. */
  async #change(edit: (drafts: Map<string, unknown>) => void) {
    try {
      await this.#drafts.update(await this.#customer(), (before) => {
        const drafts = new Map(before)
        edit(drafts)
        return drafts.size ? drafts : undefined
      })
    } catch {}
  }
}

export const draftOf = <T>(services: ServiceLocator, name: string, model: Of<T>) =>
  new Draft(services.get(securedStore), services.get(storedUser), name, model)
