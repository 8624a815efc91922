import { beforeEach, expect, test } from 'vitest'
import { identifierHeader, path } from '#core/network/index.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { AuthRepository } from '../arrival/auth-repository.ts'
import { TestArrival } from '../arrival/test-arrival.ts'
import { CreatePasswordController } from './create-password-controller.ts'

let market: TestMarketplace
let road: TestArrival
let controller: CreatePasswordController

beforeEach(async () => {
  market = new TestMarketplace()
  road = new TestArrival(market)
  const { userid } = await new AuthRepository(market.api).loginWithPhone('12025550143', '4321')
  controller = new CreatePasswordController({ accounts: road.accounts, arrival: road.open() }, userid, '0255550143')
  controller.add({ type: 'opened' })
  await expect.poll(() => controller.state.step).toBe('loaded')
})

async function submit(email: string, password: string) {
  controller.add({ type: 'submitted', email, password })
  await expect.poll(() => controller.state.saveFailed ?? controller.state.ended).toMatchObject({ isTaken: false })
  return controller.state
}

test('after a failed save, what is typed then counts', async () => {
  expect((await submit('customer@example.com', 'long enough')).saveFailed?.take()).toMatchObject({
    resultCode: 'EmailAlreadyInUse',
  })
  expect((await submit('paul@example.com ', 'long enough')).ended?.take()).toBe(true)
  expect(await road.user.getStoredUser()).toMatchObject({
    email: 'paul@example.com',
    phoneNumber: '0255550143',
    password: null,
  })
})

test('a failed look at the agreement can be repeated, without saving again', async () => {
  market.control.disturb('GET /api/user-agreements/*', { answer: 500, times: 1 })
  controller.add({ type: 'submitted', email: 'paul@example.com', password: 'long enough' })
  await expect.poll(() => controller.state.step).toBe('stuck')
  market.control.disturb('PUT /api/user/*', { answer: 500 })
  controller.add({ type: 'retried' })
  await expect.poll(() => controller.state.ended?.take()).toBe(true)
})

test('whoever is signed out meanwhile is told so', async () => {
  market.control.reset()
  controller.add({ type: 'submitted', email: 'paul@example.com', password: 'long enough' })
  await expect.poll(() => controller.state.step).toBe('signedOut')
})

test('whoever leaves the page is signed out at the marketplace', async () => {
  const { id } = controller.state.user!
  const headers = { [identifierHeader]: await market.store.read('token') }
  const readAccount = () => market.api.get(path`users/${id}`, null, { headers })
  expect(await readAccount()).toMatchObject({ status: 200 })
  controller.close()
  await expect.poll(() => market.store.read('token')).toBeNull()
  await expect.poll(() => readAccount().catch(({ code }) => code)).toBe(401)
})
