import type { Vault } from '#core/platform/index.ts'

/** A vault for tests: it lives as long as the test keeps it. */
export class MemoryVault implements Vault {
  readonly entries = new Map<string, string>()
  readonly #key = crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])

  key() {
    return this.#key
  }

  async get(name: string) {
    return this.entries.get(name) ?? null
  }

  async set(name: string, sealed: string) {
    this.entries.set(name, sealed)
  }

  async remove(names: readonly string[]) {
    for (const name of names) this.entries.delete(name)
  }
}
