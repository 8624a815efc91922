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

  async put(userId: number, entry: T) {
    await this.#change((entries) => entries.set(String(userId), entry))
  }

  async remove(userId: number) {
    await this.#change((entries) => entries.delete(String(userId)))
  }

  async #change(edit: (entries: Map<string, T>) => void) {
    const change = (stored: ReadonlyMap<string, T> | null) => {
      const entries = new Map(stored)
      edit(entries)
      return entries.size ? Object.assign(entries, { toJson: () => this.#entries.write(entries) }) : null
    }
    await this.store.update(this.key, change, this.#entries)
  }
}
