import { Token } from '#core/locator/service-locator.ts'
import type { Vault } from '#core/platform/index.ts'
import { beginNextStay, currentStay, isOver } from '#core/platform/stay.ts'
import { kindOf, type Of } from '#core/values/index.ts'
import { seal, unseal } from './seal.ts'
import {
  customerKeys,
  type DocumentKey,
  jsonText,
  type PlainKey,
  type PlainValue,
  type StoredKey,
  storedKeys,
} from './stored-keys.ts'

/**
 * What must outlive a restart and is nobody else's business, encrypted. An entry that is damaged, or whose key was lost,
 * counts as absent. Only a store that can't be reached fails: what it doesn't take still counts until the app ends.
 */
export class SecuredStore {
  readonly #vault: Vault
  readonly #stay = currentStay()
  /** Sealing takes longer for longer values: side by side, an older value could land after a newer one. */
  #last: Promise<unknown> = Promise.resolve()
  /**
   * What the vault holds, as far as it is known: every call to the marketplace needs some of it. Another window's change
   * brings a new map, so that whoever is just reading an older entry leaves it in the old one.
   */
  #texts = new Map<StoredKey, string | null>()

  /** What the vault hasn't taken. */
  readonly #refused = new Map<StoredKey, string>()

  constructor(vault: Vault) {
    this.#vault = vault
    vault.onChangedElsewhere(() => {
      this.#texts = new Map()
    })
  }

  read<Key extends PlainKey>(key: Key): Promise<PlainValue<Key> | null>
  /** Reads a document as the model that its owner names. */
  read<T>(key: DocumentKey, model: Of<T>): Promise<T | null>
  read<T>(key: StoredKey, model?: Of<T>): Promise<unknown> {
    return this.#inTurn(() => this.#read(key, model))
  }

  put<Key extends PlainKey>(key: Key, value: PlainValue<Key>): Promise<void>
  /** Stores a document: a model, or an object that JSON can hold. */
  put(key: DocumentKey, value: object): Promise<void>
  put(key: StoredKey, value: unknown): Promise<void> {
    // Now, so that what happens to the object meanwhile isn't stored.
    const stored = storedForm(key, value)
    return this.#inTurn(() => this.#write(key, stored))
  }

  /** Reads and writes in one step, so that no change in between gets lost. Gives the new value; null removes it. */
  update<Key extends PlainKey, Value extends PlainValue<Key> | null>(
    key: Key,
    change: (value: PlainValue<Key> | null) => Value,
  ): Promise<Value>
  update<T extends object>(key: DocumentKey, change: (value: T | null) => T | null, model: Of<T>): Promise<T | null>
  update(key: StoredKey, change: (value: never) => unknown, model?: Of<unknown>): Promise<unknown> {
    return this.#inTurn(async () => {
      // Another window may have written it a moment ago.
      this.#texts.delete(key)
      const value = await this.#read(key, model)
      const next = change(value as never)
      if (next === null) await this.#remove([key])
      else if (next !== value) await this.#write(key, storedForm(key, model ? kindOf(model).write(next) : next))
      return next
    })
  }

  /** Removes them all in one step. */
  remove(...keys: StoredKey[]): Promise<void> {
    return this.#inTurn(() => this.#remove(keys))
  }

  /**
   * Removes what belongs to the customer, who is gone. From then on nobody in this document gets an answer, and so no call
   * leaves it any more: whatever still runs here is theirs.
   */
  endStay(): Promise<void> {
    return this.#inTurn(async () => {
      await this.#remove(customerKeys)
      await this.#write('is_departure_unreported', true).catch(() => {})
      beginNextStay()
    })
  }

  async #read(key: StoredKey, model?: Of<unknown>): Promise<unknown> {
    const text = await this.#textOf(key)
    if (text === null) return null
    try {
      const value = JSON.parse(text)
      const kind = storedKeys[key]
      return kind === jsonText ? kindOf(model!).read(JSON.parse(value)) : kind.read(value)
    } catch {
      return null
    }
  }

  async #textOf(key: StoredKey): Promise<string | null> {
    const texts = this.#texts
    const known = this.#refused.get(key) ?? texts.get(key)
    if (known !== undefined) return known
    const sealed = await this.#vault.get(key)
    const cryptoKey = sealed === null ? null : await this.#vault.key()
    const text = cryptoKey && (await unseal(cryptoKey, key, sealed!).catch(() => null))
    texts.set(key, text)
    return text
  }

  async #write(key: StoredKey, value: unknown) {
    const texts = this.#texts
    const text = JSON.stringify(value)
    this.#refused.set(key, text)
    await this.#vault.set(key, await seal(await this.#vault.key(), key, text))
    this.#refused.delete(key)
    texts.set(key, text)
  }

  async #remove(keys: readonly StoredKey[]) {
    const texts = this.#texts
    for (const key of keys) this.#refused.delete(key)
    await this.#vault.remove(keys)
    for (const key of keys) texts.set(key, null)
  }

  #inTurn<T>(work: () => Promise<T>): Promise<T> {
    const result = this.#last.then(() => (isOver(this.#stay) ? new Promise<never>(() => {}) : work()))
    this.#last = result.catch(() => {})
    return result
  }
}

const storedForm = (key: StoredKey, value: unknown) =>
  storedKeys[key] === jsonText ? JSON.stringify(toJson(value)) : value

const toJson = (value: unknown) => (value as { toJson?(): unknown }).toJson?.() ?? value

export const securedStore = new Token<SecuredStore>('SecuredStore')
