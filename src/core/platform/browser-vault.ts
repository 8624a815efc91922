import { createStore, delMany, get, promisifyRequest, set, type UseStore } from 'idb-keyval'
import type { Vault } from './phone.ts'
import { remember } from './remember.ts'

const openStore = createStore('securedBox', 'entries')
/** Safari keeps pages that are left. What one of them hasn't ended here by itself would hold up all that come after it. */
const store: UseStore = (mode, use) =>
  openStore(mode, (entries) => {
    const result = use(entries)
    entries.transaction.commit()
    return result
  })
const keyName = 'secrets_key'
/** A channel doesn't tell its own messages to the window that sends them. */
const changes = new BroadcastChannel('securedBox')

/** In a browser the key lies beside the entries: this site's scripts can use it, and nobody can read it. */
export const browserVault: Vault = {
  key: remember(async () => {
    const known = await get<CryptoKey>(keyName, store)
    // Where nothing more can be stored, what there is can still be read.
    if (known) return known
    const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
    try {
      await store('readwrite', (entries) => {
        entries.add(fresh, keyName)
        return promisifyRequest(entries.transaction)
      })
    } catch (error) {
      // It is refused where another tab has been first: both go on with that tab's key.
      if (!(await get(keyName, store))) throw error
    }
    return (await get<CryptoKey>(keyName, store))!
  }),
  get: async (name) => (await get<string>(name, store)) ?? null,
  async set(name, sealed) {
    await set(name, sealed, store)
    changes.postMessage(null)
  },
  async remove(names) {
    await delMany([...names], store)
    changes.postMessage(null)
  },
  onChangedElsewhere(listener) {
    changes.onmessage = listener
    // A window that was frozen, or kept for the back button, hears late of changes or never.
    document.addEventListener('visibilitychange', listener)
  },
}
