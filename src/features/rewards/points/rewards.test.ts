import { beforeEach, expect, test } from 'vitest'
import type { TestMarketplace } from '#core/network/test-marketplace.ts'
import { pushService } from '#core/push/push-service.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { LoyaltyActivity, LoyaltyReward } from '#data/models/points-and-rewards.ts'
import { DialogStack, wholeApp } from '#ui/dialogs/dialog-stack.ts'
import { registerRewards } from '../register.ts'
import { dateLines } from './points-history.tsx'
import { type RewardsController, rewardsController } from './rewards-controller.ts'
import { rewardsRepository } from './rewards-repository.ts'
import { tileOfActivity, tileOfReward } from './rewards-tiles.ts'

let market: TestMarketplace
let controller: RewardsController
let pushStatus: 'authorized' | 'provisional'
/** Above all pages: the customer may have left this one. */
const isToldOfRefusal = () => !!DialogStack.of(wholeApp).top
const redeemCall = 'POST /api/loyalty/users/*/points/redeem'

beforeEach(async () => {
  pushStatus = 'provisional'
  market = customerMarketplace()
  market.services.lazySingleton(pushService, () => ({ authorizationStatus: async () => pushStatus }) as never)
  market.services.load(registerRewards)
})

async function open(email?: string) {
  await market.signIn(email)
  controller = market.services.get(rewardsController)
  controller.add({ type: 'opened' })
  await expect.poll(() => controller.state.isLoading).toBe(false)
}
const points = () => controller.state.found?.membership.availablePoints
const openReward = (id: string) => {
  const tile = controller.state.found!.tiles.myRewards.find((tile) => tile.id === id)!
  return controller.handled({ type: 'rewardsTileSelected', kind: 'myRewards', tile })
}
const redeem = () => controller.handled({ type: 'rewardsRedeemRequested' })

test('a reward is paid for once, however often it is asked for', async () => {
  await open()
  expect(points()).toBe(1240)
  await openReward('reading-5')
  await Promise.all([redeem(), redeem()])
  await redeem()
  expect(controller.state.redemption).toEqual({ id: 'reading-5', step: 'done' })
  await expect.poll(points).toBe(740)
  expect(controller.state.found!.transactions[0]!.rewardInfo).toMatchObject({ rewardId: 'reading-5', points: 500 })

  await controller.handled({ type: 'rewardsTileClosed', kind: 'myRewards' })
  expect(controller.state).toMatchObject({ redemption: null, openTiles: { myRewards: null } })
})

test.each([
  { answer: 'lost', left: 740, redemption: { step: 'done' } },
  { answer: 'garbage', left: 1240, redemption: null },
  { answer: 500, left: 1240, redemption: null },
  { answer: 422, left: 1240, redemption: null },
] as const)('where the answer is "$answer", $left points are left, and the customer knows it', async (expected) => {
  await open()
  await openReward('reading-5')
  market.control.disturb(redeemCall, { answer: expected.answer, times: 1 })
  const redeeming = redeem()
  await market.clock.advance(70_000)
  await redeeming
  await market.clock.advance(30_000)
  // Where it could still happen, the customer asks again.
  await controller.handled({ type: 'checkAgain' })
  expect(controller.state).toMatchObject({ redemption: expected.redemption })
  expect(isToldOfRefusal()).toBe(expected.redemption === null)
  await expect.poll(points).toBe(expected.left)
})

test.each([
  { what: 'are being spent', call: redeemCall },
  { what: 'are about to be spent', call: 'GET /api/loyalty/users/*/transactions' },
])('a page that is opened anew knows of points that $what, and all know what they bring', async ({ call }) => {
  await open()
  const balance = market.services.get(customerBalance)
  await openReward('reading-5')
  market.control.disturb(call, { delay: 5_000, times: 1 })
  const redeeming = redeem()
  await market.clock.advance(1_000)
  controller.close()
  await balance.refresh()
  await open()
  await openReward('reading-5')
  expect(controller.state.redemption?.step).toBe('running')
  await redeem()
  await market.clock.advance(5_000)
  await redeeming
  expect(controller.state.redemption).toEqual({ id: 'reading-5', step: 'done' })
  await expect.poll(points).toBe(740)
  await expect.poll(() => balance.state?.monetary).toBe(29.5)
})

test.each([
  { what: 'the app ended', next: [] },
  { what: 'the customer went', next: ['adam@example.com'] },
])('points that were being spent when $what aren’t spent again', async ({ next }) => {
  await open()
  await openReward('reading-5')
  market.control.disturb(redeemCall, { answer: 'lost', times: 1 })
  void redeem()
  await market.clock.advance(1_000)
  for (const email of [...next, undefined]) {
    if (next.length) await market.beVisitor()
    // Its rewards have to be found anew.
    market.services.load((services) => registerRewards(services))
    await open(email)
    if (email) await expect.poll(() => controller.state.redemption).toBeNull()
  }
  await openReward('reading-5')
  await redeem()
  await expect.poll(() => controller.state.redemption).toEqual({ id: 'reading-5', step: 'done' })
  await open()
  expect([controller.state.redemption, points()]).toEqual([null, 740])
})

test('a reward that is refused because the points were spent elsewhere brings what is left of them', async () => {
  await open()
  const here = controller
  await openReward('birth-chart')
  await open()
  await openReward('reading-12')
  await redeem()
  await here.handled({ type: 'rewardsRedeemRequested' })
  expect(isToldOfRefusal()).toBe(true)
  await expect.poll(() => here.state.found?.membership.availablePoints).toBe(240)
})

test('a reward that was refused isn’t taken for the one before it', async () => {
  await open()
  await openReward('reading-5')
  market.control.disturb('GET /api/loyalty/users/*/activities', { answer: 500 })
  await redeem()
  await controller.handled({ type: 'rewardsTileClosed', kind: 'myRewards' })
  await openReward('reading-5')
  market.control.disturb(redeemCall, { answer: 500 })
  const redeeming = redeem()
  await market.clock.advance(10_000)
  await redeeming
  expect(controller.state.redemption?.step).toBe('unknown')
  await market.clock.advance(30_000)
  await controller.handled({ type: 'checkAgain' })
  expect(controller.state.redemption).toBeNull()
  expect(isToldOfRefusal()).toBe(true)
})

test('a second reward is found also in a history that begins with the oldest', async () => {
  await open()
  const rewards = market.services.get(rewardsRepository)
  const find = rewards.fetchTransactions.bind(rewards)
  rewards.fetchTransactions = async () => (await find()).toReversed()
  await openReward('birth-chart')
  market.control.disturb(redeemCall, { answer: 'lost', times: 1 })
  const redeeming = redeem()
  await market.clock.advance(70_000)
  await redeeming
  expect(controller.state.redemption).toEqual({ id: 'birth-chart', step: 'done' })
})

test('while nobody knows whether the points have gone, none are spent', async () => {
  await open()
  await openReward('reading-5')
  market.control.disturb(redeemCall, { answer: 'lost', times: 1 })
  const redeeming = redeem()
  await market.clock.advance(1_000)
  market.control.disturb('GET /api/loyalty/users/*/transactions', { answer: 500 })
  await market.clock.advance(70_000)
  await redeeming
  market.control.calm()
  expect(controller.state.redemption?.step).toBe('unknown')
  await redeem()
  await controller.handled({ type: 'checkAgain' })
  expect(controller.state.redemption?.step).toBe('done')
  await expect.poll(points).toBe(740)
})

test('a reward that is out of reach doesn’t open', async () => {
  await open()
  await openReward('reading-150')
  expect(controller.state.openTiles.myRewards).toBeNull()
})

test.each([
  { call: 'GET /api/loyalty/users/*/rewards', answer: 404, failure: 'other' },
  { call: 'GET /api/loyalty/users/*', answer: 'garbage', failure: 'other' },
  { call: 'GET /api/loyalty/users/*', answer: 404, failure: 'notMember' },
] as const)('a first load that fails by $answer for $call is no member without points', async (expected) => {
  market.control.disturb(expected.call, { answer: expected.answer })
  await open()
  expect(controller.state).toMatchObject({ found: null, failure: expected.failure })
})

test('without a network the points stay in sight', async () => {
  await open()
  market.control.isOffline = true
  await controller.handled({ type: 'load' })
  expect(controller.state.failure).toBe('offline')
  expect(points()).toBe(1240)
})

test('push messages earn their points once, and nobody waits for the report', async () => {
  pushStatus = 'authorized'
  market.control.disturb('POST /api/loyalty/users/*/events', { answer: 'silence', times: 1 })
  await open()
  expect(points()).toBe(1240)
  await open()
  await expect.poll(points).toBe(1290)
  await open()
  await controller.handled({ type: 'load' })
  expect(points()).toBe(1290)
})

test('what a tile says about points', () => {
  const reward = (pointsToBeRedeemed: number) =>
    tileOfReward(
      new LoyaltyReward({
        rewardId: 'r',
        rewardName: 'A reading',
        pointsToBeRedeemed,
        highlightUserReward: true,
        confirmation: '{{POINTS}} or {{POINTS}}',
        postConfirmation: '',
      }),
    )
  expect([0, 1, 750].map((points) => reward(points).ctaText)).toEqual(['View Details', '1 point', '750 points'])
  expect(reward(499.5)).toMatchObject({
    ctaText: '499 points',
    htmlDescription: '500 or 500',
    pointsToBeRedeemed: 499,
  })
  const activity = { activityId: 'a', pointsConfig: { points: 0 }, isRecurring: false }
  const texts = { enduserActivityDescriptionHtml: '', enduserActivityShortDescription: 'Read' }
  expect(tileOfActivity(LoyaltyActivity.fromJson({ ...activity, ...texts })).ctaText).toBe('0 points')
})

test.each([
  ['17-05-2026 10:20:30', '05\n17,\n2026'],
  ['2026-12-01T08:00:00', '12\n01,\n2026'],
  ['yesterday', 'yesterday'],
])('the history writes %s below each other', (date, lines) => {
  expect(dateLines(date)).toBe(lines)
})
