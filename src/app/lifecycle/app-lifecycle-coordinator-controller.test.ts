import { beforeEach, expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { catchRaised } from '#core/controller/test-raised.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { beginNextStay } from '#core/platform/stay.ts'
import { StoredUser } from '#data/customer/stored-user.ts'
import { DeepLinks } from '#data/models/remote-content.ts'
import { AgreementRequest, UserAgreements } from '#features/account/index.ts'
import { DeepLinkRouter } from '#features/links/index.ts'
import { AppLifecycleCoordinatorController } from './app-lifecycle-coordinator-controller.ts'
import { UpdateCheck } from './update-check.ts'

let market: TestMarketplace
let coordinator: AppLifecycleCoordinatorController
/** What the coordinator did and asked for, and in which second. */
let log: string[]
let arrive: () => void

beforeEach(() => {
  market = new TestMarketplace()
  log = []
  const arrival = new Promise<void>((resolve) => {
    arrive = resolve
  })
  const note = (what: string) => log.push(`${Math.floor(market.clock.now() / 1000)} ${what}`)
  const logger = { info: () => {}, error: () => {} }
  const user = new StoredUser(market.store)
  const agreements = new UserAgreements(market.api, 'android')
  const links = { userAgreement: '', paymentPolicy: '', fullDisclaimer: '' }
  const table = { name: '', description: '', link: 'https://vixo.example/mail', route: '/mail', auth: true }
  market.phone.entryLinks.launchLink = async () => 'https://vixo.example/mail'
  coordinator = new AppLifecycleCoordinatorController(
    {
      analytics: { trackEvent: note },
      updates: new UpdateCheck(market.api, market.phone, logger),
      user,
      agreements,
      agreementRequest: new AgreementRequest(agreements, links),
      links: new DeepLinkRouter(
        DeepLinks.fromJson({ deepLinks: [table] }),
        { mainTopics: [], moreTopics: [] } as never,
        user,
        market.phone.entryLinks,
        { logInformation: () => {}, logError: () => {} },
        () => Promise.reject(new Error('No link leads to an advisor.')),
      ),
      pushes: { handlePushes: () => () => {} },
      hasArrived: () => arrival,
    },
    market.clock,
  )
  coordinator.listen(({ displayBlockingModal, navigateToRoute }) => {
    displayBlockingModal?.take(note)
    navigateToRoute?.take(({ target, needsSignIn }) => note(`${target} ${needsSignIn}`))
  })
})

test('at the start the links come first, but not before the splash screen has gone', async () => {
  await market.signIn('olivia@example.com')
  coordinator.add({ type: 'appStarted' })
  await market.clock.advance(3000)
  expect(log).toEqual(['0 Application Opened'])

  arrive()
  await market.clock.advance(5000)
  expect(log.slice(1)).toEqual(['3 /mail?isDeepLink=true false', '5 userAgreement'])
})

test('a reload opens the app, and a log-out doesn’t', async () => {
  const start = () => {
    coordinator.add({ type: 'appStarted' })
    return settled()
  }
  await start()
  await start()
  expect(log).toHaveLength(2)
  beginNextStay()
  await start()
  expect(log).toHaveLength(2)
})

test.each([
  { upgrade: 'ForceUpgradeNow', customer: 'olivia@example.com', modal: 'upgradeVersion' },
  { upgrade: 'ForceUpgradeSoon', customer: 'olivia@example.com', modal: 'userAgreement' },
  { upgrade: 'None', customer: 'olivia@example.com', isSocialLogin: true, modal: 'socialUserAgreement' },
  { upgrade: 'None', customer: 'customer@example.com', modal: undefined },
  { upgrade: 'None', customer: undefined, modal: undefined },
])('$upgrade for $customer: $modal', async ({ upgrade, customer, isSocialLogin, modal }) => {
  arrive()
  market.control.choose('App update', 'Every version', 'upgrade', upgrade)
  if (customer) {
    const user = await market.signIn(customer)
    if (isSocialLogin) await market.store.put('user', { ...user, isSocialLogin })
  }
  coordinator.add({ type: 'appStarted' })
  await market.clock.advance(5000)
  expect(log.slice(2)).toEqual(modal ? [`2 ${modal}`] : [])
})

test('nobody is asked twice, however often the app comes back', async () => {
  arrive()
  await market.signIn('olivia@example.com')
  const resume = () => coordinator.add({ type: 'appResumed' })
  coordinator.add({ type: 'appStarted' })
  await market.clock.advance(1000)
  resume()
  await market.clock.advance(3000)
  resume()
  await market.clock.advance(3000)
  expect(log.filter((line) => line.endsWith('userAgreement'))).toHaveLength(1)

  // The customer has accepted, yet the marketplace has forgotten: it may ask again.
  coordinator.add({ type: 'agreementAccepted' })
  resume()
  await market.clock.advance(1000)
  expect(log.filter((line) => line.endsWith('userAgreement'))).toHaveLength(2)
})

test('coming back while the app still starts keeps nobody from a forced upgrade', async () => {
  arrive()
  await market.signIn('olivia@example.com')
  market.control.choose('App update', 'Every version', 'upgrade', 'ForceUpgradeNow')
  market.control.disturb('GET /api/user-agreements/*', { delay: 1000 })
  coordinator.add({ type: 'appStarted' })
  await market.clock.advance(300)
  coordinator.add({ type: 'appResumed' })
  await market.clock.advance(5000)
  expect(log.at(-1)).toBe('2 upgradeVersion')
})

test('whoever accepts the agreement meanwhile is not asked again', async () => {
  arrive()
  const { id } = await market.signIn('olivia@example.com')
  const agreements = new UserAgreements(market.api, 'android')
  market.control.disturb('GET /api/user-agreements/*', { delay: 1000 })
  coordinator.add({ type: 'appStarted' })
  await market.clock.advance(2500)
  await agreements.acceptUserAgreement(id)
  await market.clock.advance(5000)
  expect(log.slice(2)).toEqual([])
})

test('a check that fails is no fault, and the next one makes up for it', async () => {
  const raised = catchRaised()
  arrive()
  await market.signIn('olivia@example.com')
  market.control.disturb('GET /api/user-agreements/*', { answer: 500, times: 1 })
  coordinator.add({ type: 'appStarted' })
  await market.clock.advance(5000)
  expect(log.slice(2)).toEqual([])
  expect(raised).toEqual([])
  coordinator.add({ type: 'appResumed' })
  await market.clock.advance(0)
  expect(log.at(-1)).toContain('userAgreement')
})

test('where nobody is signed in any more, nobody is asked', async () => {
  arrive()
  await market.signIn('olivia@example.com')
  coordinator.add({ type: 'appStarted' })
  await market.clock.advance(1000)
  await market.store.remove('user')
  await market.clock.advance(5000)
  expect(log.slice(2)).toEqual([])
})
