import { type Kind, map, type Of } from '#core/values/index.ts'
import type { SecuredStore } from './secured-store.ts'
import type { DocumentKey } from './stored-keys.ts'

/**
 * What the device keeps for each customer, by their ids, also while somebody else is signed in: a document of the store
 * that outlives log-outs.
 */
export class CustomerEntries<T> {
  readonly #entries: Kind<ReadonlyMap<string, T>>

  constructor(
    private readonly store: SecuredStore,
    private readonly key: DocumentKey,
    model: Of<T>,
  ) {
    this.#entries = map(model)
  }

  async find(userId: number): Promise<T | undefined> {
    return (await this.store.read(this.key, this.#entries))?.get(String(userId))
  }

  put(userId: number, entry: T) {
    return this.update(userId, () => entry)
  }

  remove(userId: number) {
    return this.update(userId, () => undefined)
  }

  /** Reads and writes in one step, so that no change in between gets lost. Nothing in place of the entry removes it. */
  async update(userId: number, edit: (entry: T | undefined) => T | undefined) {
    const change = (stored: ReadonlyMap<string, T> | null) => {
      const entries = new Map(stored)
      const entry = edit(entries.get(String(userId)))
      if (entry === undefined) entries.delete(String(userId))
      else entries.set(String(userId), entry)
      return entries.size ? entries : null
    }
    await this.store.update(this.key, change, this.#entries)
  }
}
