import { readFileSync } from 'node:fs'
import { beforeEach, expect, test, vi } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { StoredUser } from '#data/customer/stored-user.ts'
import { AppConfig } from '#data/models/app-config.ts'
import type { Listing } from '#data/models/listing.ts'
import { DeepLinks } from '#data/models/remote-content.ts'
import { DeepLinkRouter, withoutSecrets } from './deep-link-router.ts'

const site = 'https://www.vixo.example'
const entry = (link: string, route: string, more = {}) => ({
  name: '',
  description: '',
  link: site + link,
  route,
  auth: false,
  ...more,
})
const table = DeepLinks.fromJson({
  deepLinks: [
    entry('/Love/Tarot', '/topics?from=link&isDeepLink=no'),
    entry('/mail', '/mail', { auth: true }),
    entry('/(unreadable/*', '/home'),
    entry('/chat/*', '/confirmConversation', { auth: true }),
    entry('/articles/*', '/home', { useWebView: true }),
  ],
})
const { topics } = AppConfig.fromJson(JSON.parse(readFileSync('config/app_config_production.json', 'utf8')))

let market: TestMarketplace
let router: DeepLinkRouter
beforeEach(() => {
  market = new TestMarketplace()
  const log = { logInformation: () => {}, logError: () => {} }
  const findListing = async (id: number) => ({ id }) as Listing
  const user = new StoredUser(market.store)
  router = new DeepLinkRouter(table, topics, user, market.phone.entryLinks, log, findListing, ['https://vixo.example'])
})

const topicList = '/topics/advisorsListBottomNav?advisorListScreenTopicIdKey='
test.each([
  ['/love/tarot', { target: '/topics?from=link&isDeepLink=true', needsSignIn: false }],
  ['/LOVE/TAROT?utm=mail', { target: '/topics?from=link&isDeepLink=true' }],
  ['/mail', { target: '/mail?isDeepLink=true', needsSignIn: true }],
  ['/Chat/7F3a/x', { target: '/confirmConversation?isDeepLink=true&param=7F3a%2Fx', arguments: { param: '7F3a/x' } }],
  ['/articles/Moon?x=1', { target: `${site}/articles/Moon?x=1`, useWebView: true }],
  ['/psychic-readings/635', { target: `${topicList}635&advisorListScreenTopicTitleKey=Love+%26+Relationships` }],
  ['/psychics/tarot-readings/5', { target: `${topicList}588&advisorListScreenTopicTitleKey=Tarot+Readers` }],
  ['/psychics/no-such-topic/123456', { target: 'advisorDetail', listing: { id: 123456 } }],
  ['/psychic-readings/999', undefined],
  ['/unknown', undefined],
])('%s leads to %j', async (link, expected) => {
  const result = await router.resolveDeepLink(site + link)
  if (expected) expect(result).toMatchObject(expected)
  else expect(result).toBeUndefined()
})

test('links inside content lead where all others do, but to no page that a visitor may not see', async () => {
  expect(await router.resolveInContentLink(`${site}/love/tarot`)).toEqual({
    target: '/topics?from=link&isDeepLink=true',
    useWebView: false,
  })
  const article = `${site}/articles/Moon`
  expect(await router.resolveInContentLink(article)).toEqual({ target: article, useWebView: true })
  expect(await router.resolveInContentLink(`${site}/mail`)).toBeUndefined()
  expect(await router.resolveInContentLink('javascript:alert(1)')).toBeUndefined()
  await market.signIn()
  expect(await router.resolveInContentLink(`${site}/mail`)).toMatchObject({ target: '/mail?isDeepLink=true' })
})

test('while a page holds, links wait, and then only the newest is followed', async () => {
  const found: string[] = []
  const stop = router.handleLinks(({ target }) => found.push(target))
  const [first, second] = [router.hold(), router.hold()]
  for (const link of ['/love/tarot', '/articles/Moon']) market.phone.entryLinks.happen(site + link)
  await settled()
  first()
  first()
  expect(found).toEqual([])
  second()
  expect(found).toEqual([`${site}/articles/Moon`])
  stop()
})

test('an advisor’s number counts on the marketplace’s own sites only', async () => {
  expect(await router.resolveDeepLink('https://vixo.example/psychics/some/5')).toMatchObject({ listing: { id: 5 } })
  expect(await router.resolveDeepLink('https://blog.example/2026/03/05')).toBeUndefined()
  expect(await router.resolveDeepLink('https://blog.example/mail')).toMatchObject({ needsSignIn: true })
})

test.each([
  ['/psychics/love-and-relationships/123456', '/psychics/love-and-relationships/123456'],
  ['/new-password/0b9c2f6e-5d1a-4c57-9f0e-2a8d7c3b1e64', '/new-password/*****'],
])('the marketplace’s log gets %s as %s', (path, shown) => {
  expect(withoutSecrets(site + path)).toBe(site + shown)
})

test('a slow look-up doesn’t lead away from where a newer link has led', async () => {
  const places: string[] = []
  const follow = (path: string) => router.follow(site + path, ({ target }) => places.push(target), '')
  let answer = () => {}
  vi.spyOn(market.store, 'read').mockReturnValueOnce(
    new Promise((resolve) => {
      answer = () => resolve(null)
    }),
  )
  const slow = follow('/mail')
  await follow('/love/tarot')
  answer()
  await slow
  expect(places).toEqual(['/topics?from=link&isDeepLink=true'])
})
