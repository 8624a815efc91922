import type { RemoteConfigService } from './remote-config.ts'
import { copyName, isFresh } from './remote-entries.ts'

const longestFetch = 60_000

interface Copy {
  fetchedAt: number
  entries: Record<string, string>
}

/** The entries are files below one address. */
export class RemoteConfigFiles implements RemoteConfigService {
  constructor(
    private readonly address: string,
    private readonly names: readonly string[],
  ) {}

  async fetch() {
    if (isFresh(localStorage.getItem(copyName))) return
    const entries = await Promise.all(this.names.map(async (name) => [name, await this.#fetchEntry(name)]))
    const copy: Copy = { fetchedAt: Date.now(), entries: Object.fromEntries(entries) }
    localStorage.setItem(copyName, JSON.stringify(copy))
  }

  async read(entry: string) {
    return this.#copy()?.entries[entry] ?? ''
  }

  async #fetchEntry(name: string) {
    const reply = await fetch(new URL(name, this.address), { signal: AbortSignal.timeout(longestFetch) })
    if (reply.ok) return reply.text()
    // An entry may be missing; any other answer says nothing about it.
    if (reply.status === 404) return ''
    throw new Error(`The remote configuration answered ${reply.status}.`)
  }

  #copy(): Copy | null {
    try {
      return JSON.parse(localStorage.getItem(copyName) ?? 'null')
    } catch {
      return null
    }
  }
}
