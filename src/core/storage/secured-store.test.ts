import { expect, test, vi } from 'vitest'
import { TestVault } from '#core/platform/test-phone.ts'
import { int, map, record, text } from '#core/values/index.ts'
import { getClientUuid } from './client-uuid.ts'
import { SecuredStore } from './secured-store.ts'

class Filter extends record('Filter', { topic: text, page: int }) {}

test('values survive a restart, each in its own form', async () => {
  const vault = new TestVault()
  const before = new SecuredStore(vault)
  await before.put('token', 'visitor-1')
  await before.put('conversation_count', 3)
  await before.put('filter_params', new Filter({ topic: 'Löve ♥', page: 2 }))
  await before.put('phone_number_country_code', { 1001: 'US' })

  const after = new SecuredStore(vault)
  expect(await after.read('token')).toBe('visitor-1')
  expect(await after.read('conversation_count')).toBe(3)
  expect(await after.read('filter_params', Filter)).toEqual(new Filter({ topic: 'Löve ♥', page: 2 }))
  expect(await after.read('phone_number_country_code', map(text))).toEqual(new Map([['1001', 'US']]))
  expect(await after.read('client_uuid')).toBeNull()
  expect([...vault.entries.values()].map(atob).join()).not.toContain('visitor-1')
})

test('of many writes the last one stays, also when it is sealed faster, and a removal is final', async () => {
  const store = new SecuredStore(new TestVault())
  for (let round = 0; round < 5; round++) {
    void store.put('token', 'x'.repeat(100_000))
    void store.put('token', 'newest')
    void store.put('push_notifications_token', 'x'.repeat(100_000))
    void store.remove('push_notifications_token')
    expect(await store.read('token')).toBe('newest')
    expect(await store.read('push_notifications_token')).toBeNull()
  }
})

test('what another window writes counts here too, also while an older value is being read', async () => {
  const vault = new TestVault()
  const [there, here] = [new SecuredStore(vault), new SecuredStore(vault)]
  const writeThere = async (value: string) => {
    await there.put('token', value)
    vault.changeElsewhere()
  }
  await writeThere('first')
  expect(await here.read('token')).toBe('first')
  await writeThere('second')
  vi.spyOn(vault, 'get').mockImplementationOnce(async (name) => {
    const sealed = vault.entries.get(name)!
    await writeThere('third')
    return sealed
  })
  expect(await here.read('token')).toBe('second')
  expect(await here.read('token')).toBe('third')
})

test('an update builds on what another window wrote, even before it hears of it', async () => {
  const vault = new TestVault()
  const [there, here] = [new SecuredStore(vault), new SecuredStore(vault)]
  expect(await here.read('token')).toBeNull()
  await there.put('token', 'signed in')
  expect(await here.update('token', (known) => known ?? 'visitor')).toBe('signed in')
})

test('no count gets lost between reading and writing', async () => {
  const store = new SecuredStore(new TestVault())
  await Promise.all(Array.from({ length: 10 }, () => store.update('conversation_count', (count) => (count ?? 0) + 1)))
  expect(await store.read('conversation_count')).toBe(10)
})

test.each<[string, (vault: TestVault) => void]>([
  ['damaged', ({ entries }) => entries.set('token', `${entries.get('token')!.slice(0, -8)}AAAAAAA=`)],
  ['cut off', ({ entries }) => entries.set('token', '!')],
  ['moved from another name', ({ entries }) => entries.set('token', entries.get('client_uuid')!)],
  ['sealed with a lost key', (vault) => vault.loseKey()],
])('an entry that is %s counts as absent, and can be written again', async (_, harm) => {
  const vault = new TestVault()
  const before = new SecuredStore(vault)
  await before.put('token', 'mine')
  await before.put('client_uuid', 'a uuid')
  harm(vault)
  const store = new SecuredStore(vault)
  expect(await store.read('token')).toBeNull()
  await store.put('token', 'new')
  expect(await store.read('token')).toBe('new')
})

test('a document of another shape counts as absent', async () => {
  const store = new SecuredStore(new TestVault())
  await store.put('user', { id: 'seven' })
  expect(await store.read('user', Filter)).toBeNull()
})

test('what a store refuses fails the call, and counts until the app ends', async () => {
  const vault = new TestVault()
  const store = new SecuredStore(vault)
  vault.set = () => Promise.reject(new Error('No room left'))
  await expect(store.put('token', 'mine')).rejects.toThrow('No room left')
  expect(await store.read('token')).toBe('mine')
  expect(await new SecuredStore(vault).read('token')).toBeNull()
  await store.remove('token')
  expect(await store.read('token')).toBeNull()
})

test('an installation keeps the time-based identity that it gave itself first', async () => {
  const store = new SecuredStore(new TestVault())
  const [uuid, same] = await Promise.all([getClientUuid(store), getClientUuid(store)])
  expect(same).toBe(uuid)
  const [low, mid, high] = uuid.split('-') as [string, string, string]
  expect(uuid).toMatch(/^[0-9a-f]{8}-[0-9a-f]{4}-1[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f][13579bdf][0-9a-f]{10}$/)
  const since1582 = Number(BigInt(`0x${high.slice(1)}${mid}${low}`) / 10_000n)
  expect(Math.abs(since1582 + Date.UTC(1582, 9, 15) - Date.now())).toBeLessThan(10_000)
})
