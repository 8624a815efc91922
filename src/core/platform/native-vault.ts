import { pause } from '#core/timing/pause.ts'
import type { Vault } from './phone.ts'
import { remember } from './remember.ts'

const keyName = 'secrets_key'

/** The key lies in the keychain or the keystore, as URL-safe Base64. */
async function key(platform: 'android' | 'ios') {
  const { KeychainAccess, SecureStorage } = await import('@aparajita/capacitor-secure-storage')
  const read = async () => fromText((await SecureStorage.getItem(keyName)) ?? '')
  const readAgain = async () => {
    // The keystore may be busy for some seconds.
    for (const wait of [500, 1000, 2000]) {
      await pause(wait)
      const bytes = await read().catch(() => null)
      if (bytes) return bytes
    }
    // It has spoilt its own key, which opens nothing any more. Until that is gone, it refuses to write with it as well.
    await SecureStorage.removeItem(keyName).catch(() => {})
    return new Uint8Array()
  }
  let bytes = await read().catch((error) => {
    // A locked iPhone refuses a key that is whole.
    if (platform === 'ios') throw error
    return readAgain()
  })
  if (bytes.length !== 32) {
    // A damaged key opens nothing any more, so a new one takes its place as well.
    await SecureStorage.setDefaultKeychainAccess(KeychainAccess.afterFirstUnlockThisDeviceOnly)
    await SecureStorage.setItem(keyName, toText(crypto.getRandomValues(new Uint8Array(32))))
    bytes = await read()
  }
  if (bytes.length !== 32) throw new Error('Failed to retrieve encryption key after writing it.')
  return crypto.subtle.importKey('raw', bytes, 'AES-GCM', false, ['encrypt', 'decrypt'])
}

const toText = (bytes: Uint8Array) =>
  btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_')

function fromText(text: string) {
  try {
    const plain = atob(text.replaceAll('-', '+').replaceAll('_', '/'))
    return Uint8Array.from(plain, (character) => character.charCodeAt(0))
  } catch {
    return new Uint8Array()
  }
}

const plugin = () => import('@capacitor/preferences')
const entry = (name: string) => ({ key: `securedBox.${name}` })

/** The sealed entries lie in native preferences: the system may clear web storage when it needs room. */
export const nativeVault = (platform: 'android' | 'ios'): Vault => ({
  key: remember(() => key(platform)),
  async get(name) {
    const { Preferences } = await plugin()
    return (await Preferences.get(entry(name))).value
  },
  async set(name, sealed) {
    const { Preferences } = await plugin()
    await Preferences.set({ ...entry(name), value: sealed })
  },
  async remove(names) {
    const { Preferences } = await plugin()
    await Promise.all(names.map((name) => Preferences.remove(entry(name))))
  },
  // The app has only one window.
  onChangedElsewhere() {},
})
