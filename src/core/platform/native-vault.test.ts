import { expect, test } from 'vitest'
import { SecuredStore } from '#core/storage/index.ts'
import { nativeVault } from './native-vault.ts'

// Outside a phone both plug-ins write to the page's local storage.
const keyPlace = 'capacitor-storage_secrets_key'

test('the key lies in the secure storage, the sealed entries in the preferences', async () => {
  const store = new SecuredStore(nativeVault)
  await Promise.all([store.put('token', 'mine'), new SecuredStore(nativeVault).put('conversation_count', 1)])
  expect(localStorage.getItem(keyPlace)).toMatch(/^[\w-]{43}=$/)
  expect(await store.read('token')).toBe('mine')
  expect(await store.read('conversation_count')).toBe(1)
  expect(localStorage.getItem('CapacitorStorage.securedBox.token')).not.toContain('mine')
  await store.remove('token', 'conversation_count')
  expect(localStorage).toHaveLength(1)
})
