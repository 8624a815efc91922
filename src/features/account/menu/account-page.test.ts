import { beforeEach, expect, test, vi } from 'vitest'
import { messagingClient } from '#core/analytics/index.ts'
import { SecuredStore } from '#core/storage/index.ts'
import { json } from '#core/values/index.ts'
import { accountAttentionController } from '#data/customer/account-attention-controller.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { userAccounts } from '#data/customer/user-accounts.ts'
import { LogOut, logOut } from '../session/log-out.ts'
import { type AccountPageController, accountPageController } from './account-page-controller.ts'
import { registerAccountPage } from './register.ts'

let market: ReturnType<typeof customerMarketplace>
const logOutFailed = vi.fn<(failure: unknown) => void>()
const beginAnew = vi.fn()

async function open(email?: string) {
  await market.signIn(email)
  const controller = market.services.get(accountPageController, logOutFailed)
  controller.add({ type: 'opened' })
  return controller
}
const settled = (controller: AccountPageController) =>
  expect.poll(() => controller.state.settled, { interval: 1 }).toBeDefined()
const reports = () => market.events.map(([name]) => name)
const amount = () => market.services.get(customerBalance).state?.monetary

beforeEach(() => {
  market = customerMarketplace()
  logOutFailed.mockReset()
  beginAnew.mockReset()
  const { services } = market
  services.lazySingleton(messagingClient, () => ({ getInAppMessages: async () => ({ messages: [] }) }) as never)
  services.lazySingleton(accountAttentionController, () => ({ add() {} }) as never)
  services.lazySingleton(logOut, () => {
    const { api, store } = market
    return new LogOut({ api, store, user: services.get(storedUser), reports: { async unAssignUser() {} }, beginAnew })
  })
  services.load(registerAccountPage)
})

test('the header tells who the customer is, and follows what they change', async () => {
  const controller = await open()
  await settled(controller)
  const { header, ...rest } = controller.state
  expect(header).toMatchObject({ name: 'Clara Winter', email: 'customer@example.com', phone: '+1 202-555-0101' })
  expect(rest).toMatchObject({ hasRewards: true, isLoading: false, hasBalanceFailed: false })
  expect(amount()).toBe(24.5)
  const user = market.services.get(storedUser)
  await user.change(await user.getStoredUserId(), (account) => account.with({ firstName: '', lastName: 'Lee' }))
  await expect.poll(() => controller.state.header).toMatchObject({ name: 'Lee', phone: '+1 202-555-0101' })

  // The device doesn't store the PIN: only the marketplace tells it.
  const accounts = market.services.get(userAccounts)
  await accounts.updateUser((await accounts.refreshCurrentUser(1001)).with({ pin: '2468' }))
  await expect.poll(() => controller.state.header).toMatchObject({ pin: '2468' })

  const again = { header: { phone: '+1 202-555-0101' }, hasRewards: true, isLoading: false }
  expect(market.services.get(accountPageController, logOutFailed).state).toMatchObject(again)
})

test.each([
  ['GET /api/users/*/balance', { hasBalanceFailed: true }],
  ['GET /api/users/*/settings/loyalty', { hasRewards: false }],
  ['GET /api/users/*/phones', {}],
  ['GET /api/users/1001', {}],
])('without an answer to "%s" the rest of the page is right', async (call, missing) => {
  for (const disturbance of [{ answer: 500 }, { answer: 200, body: 'no JSON' }]) {
    market.control.disturb(call, disturbance)
    const controller = await open()
    await settled(controller)
    expect(controller.state).toMatchObject({ hasBalanceFailed: false, hasRewards: true, ...missing })
    expect(controller.state.header).toMatchObject({ name: 'Clara Winter' })
    expect(amount()).toBe('hasBalanceFailed' in missing ? undefined : 24.5)
    market.control.calm()
  }
})

test('a row that comes too late moves no others before the customer is back once more', async () => {
  market.control.disturb('GET /api/users/*/settings/loyalty', { answer: 500 })
  const controller = await open()
  await settled(controller)
  market.control.calm()
  for (const hasRewards of [false, true]) {
    await controller.handled({ type: 'load' })
    expect(controller.state.hasRewards).toBe(hasRewards)
  }
})

test('an answer from before a change doesn’t take it back', async () => {
  market.control.disturb('GET /api/users/1001', { delay: 3_000 })
  const controller = await open()
  const user = market.services.get(storedUser)
  await expect.poll(() => controller.state.header?.phone).toBeDefined()
  await user.change(1001, (account) => account.with({ firstName: 'New' }))
  await market.clock.advance(3_000)
  await expect.poll(() => controller.state.header?.pin).toBeDefined()
  expect(await user.getStoredUser()).toMatchObject({ firstName: 'New' })
})

test('a slow answer keeps nobody from the page', async () => {
  market.control.disturb('GET /api/users/*/balance', { delay: 30_000 })
  const controller = await open()
  await expect.poll(() => controller.state.header?.phone).toBeDefined()
  expect(controller.state.isLoading).toBe(true)
  await market.clock.advance(1_500)
  await settled(controller)
  expect(controller.state.isLoading).toBe(false)
})

test('whoever asks for the balance again is answered at once', async () => {
  market.control.disturb('GET /api/users/*/balance', { answer: 500, times: 1 })
  const controller = await open()
  await settled(controller)
  expect(controller.state.hasBalanceFailed).toBe(true)
  market.control.disturb('GET /api/users/*/balance', { answer: 'silence' })
  controller.add({ type: 'load' })
  await expect.poll(() => controller.state.hasBalanceFailed).toBe(false)
})

test.each([
  ['customer@example.com', 'addFunds', 'Add Funds Clicked'],
  ['olivia@example.com', 'paymentMethod', 'Add Payment Page Viewed'],
])('%s comes to funds by the page "%s"', async (email, way, report) => {
  const controller = await open(email)
  await controller.handled({ type: 'addFundsTapped' })
  expect(controller.state.wayToFunds?.take()).toBe(way)
  expect(market.events.at(-1)).toEqual([report, { screen: 'account' }])

  market.control.disturb('GET /api/users/*/payment-methods', { answer: 500 })
  await controller.handled({ type: 'addFundsTapped' })
  expect(controller.state).toMatchObject({ isLoading: false, wayToFunds: { isTaken: true } })
  expect(controller.state.failure?.take()).toMatchObject({ code: 500 })
})

test('a log-out goes on where the page is gone, and the app begins anew with it', async () => {
  const controller = await open()
  await settled(controller)
  market.control.disturb('POST /api/logout', { answer: 500, times: 1 })
  await controller.handled({ type: 'logOutConfirmed' })
  expect(logOutFailed).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ code: 500 }))
  expect(controller.state.isLoading).toBe(false)

  controller.add({ type: 'logOutConfirmed' })
  await null
  controller.close()
  await expect.poll(() => beginAnew.mock.calls).toEqual([[['home']]])
  expect(logOutFailed).toHaveBeenCalledTimes(1)
  expect(reports().filter((name) => name.startsWith('Log Out'))).toHaveLength(2)
})

test('where the marketplace had ended the sign-in, a log-out is one like any other', async () => {
  await market.store.put('drafts', { 1001: {} })
  const controller = await open()
  await settled(controller)
  market.endSignIn = () => market.services.get(logOut).endSignIn()
  market.control.disturb('POST /api/logout', { answer: 401, body: { url: '/api/login' } })
  controller.add({ type: 'logOutConfirmed' })
  await expect.poll(() => beginAnew.mock.calls).toEqual([[['home']]])
  expect(logOutFailed).not.toHaveBeenCalled()
  expect(await new SecuredStore(market.phone.vault).read('drafts', json)).toBeNull()
})
