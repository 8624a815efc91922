import { expect, test } from 'vitest'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { SecuredStore } from '#core/storage/index.ts'
import { json, text } from '#core/values/index.ts'
import { Draft } from './draft.ts'
import { StoredUser } from './stored-user.ts'

test('each draft outlives the app for its customer alone, and leaves nothing once it is dropped or emptied', async () => {
  const market = new TestMarketplace()
  await market.signIn()
  /** As in a new run of the app, or in another window. */
  const open = async (name: string) => {
    const store = new SecuredStore(market.phone.vault)
    const draft = new Draft(store, new StoredUser(store), name, text)
    return { draft, found: await draft.find('') }
  }
  const { draft: other } = await open('reply')
  const { draft } = await open('rating')
  await other.keep('Dear Mira')
  await market.signIn('olivia@example.com')
  market.phone.vault.changeElsewhere()
  await draft.keep('Kind and clear')
  expect((await open('rating')).found).toBe('')

  await market.signIn()
  expect((await open('rating')).found).toBe('Kind and clear')
  await draft.drop('Kind')
  expect((await open('rating')).found).toBe('Kind and clear')
  await draft.drop()
  expect([(await open('rating')).found, (await open('reply')).found]).toEqual(['', 'Dear Mira'])
  await other.keep('')
  expect(await new SecuredStore(market.phone.vault).read('drafts', json)).toBeNull()
})
