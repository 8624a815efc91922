import { afterEach, expect, test, vi } from 'vitest'
import { systemClock } from '#core/controller/index.ts'
import { SecuredStore } from '#core/storage/index.ts'
import { nativeVault } from './native-vault.ts'

// Outside a phone both plug-ins write to the page's local storage.
const keyPlace = 'capacitor-storage_secrets_key'

afterEach(() => void vi.doUnmock('@aparajita/capacitor-secure-storage'))

test('the key lies in the secure storage, the sealed entries in the preferences', async () => {
  const store = new SecuredStore(nativeVault('android'))
  await Promise.all([store.put('token', 'mine'), new SecuredStore(nativeVault('android')).put('conversation_count', 1)])
  expect(localStorage.getItem(keyPlace)).toMatch(/^[\w-]{43}=$/)
  expect(await store.read('token')).toBe('mine')
  expect(await store.read('conversation_count')).toBe(1)
  expect(localStorage.getItem('CapacitorStorage.securedBox.token')).not.toContain('mine')
  await store.remove('token', 'conversation_count')
  expect(localStorage).toHaveLength(1)
})

test.each([
  ['android', 3, 'mine'],
  ['android', Number.POSITIVE_INFINITY, null],
  ['ios', 1, 'refused'],
] as const)('on %s, a keystore that refuses %d times leaves of an entry: %s', async (platform, times, left) => {
  vi.spyOn(systemClock, 'after').mockImplementation((_, run) => {
    setTimeout(run)
    return () => {}
  })
  let key: string | null = null
  let refusals = 0
  const SecureStorage = {
    getItem: async () => (refusals-- > 0 ? Promise.reject(new Error('refused')) : key),
    async setItem(_: string, value: string) {
      if (refusals > 0) throw new Error('refused')
      key = value
    },
    async removeItem() {
      refusals = 0
      key = null
    },
    setDefaultKeychainAccess: async () => {},
  }
  vi.doMock('@aparajita/capacitor-secure-storage', () => ({ SecureStorage, KeychainAccess: {} }))
  await new SecuredStore(nativeVault(platform)).put('token', 'mine')
  refusals = times
  const read = new SecuredStore(nativeVault(platform)).read('token')
  expect(await read.catch((error) => error.message)).toBe(left)
})
