import { expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import type { PushPayload } from '#core/push/push-service.ts'
import { StoredUser } from '#data/customer/stored-user.ts'
import { DeepLinks } from '#data/models/remote-content.ts'
import { type DeepLinkResult, DeepLinkRouter } from './deep-link-router.ts'
import { PushTaps } from './push-taps.ts'

const site = 'https://www.vixo.example'
const entry = { name: '', description: '', auth: false }
const table = DeepLinks.fromJson({
  deepLinks: [
    { ...entry, link: `${site}/app/mail`, route: '/mail', auth: true },
    { ...entry, link: `${site}/app/home`, route: '/home' },
  ],
})

/** An app that listens to taps, and what came of them. */
function listen() {
  const market = new TestMarketplace()
  const user = new StoredUser(market.store)
  const found: DeepLinkResult[] = []
  const logged: string[] = []
  const opens: unknown[] = []
  const note = (text: string) => void logged.push(text)
  const log = { logInformation: note, logError: note }
  const findListing = () => Promise.reject(new Error('No push leads to an advisor.'))
  const topics = { mainTopics: [], moreTopics: [] } as never
  let tap: (payload: PushPayload) => void = () => {}
  const pushes = new PushTaps({
    push: {
      listenForTaps: (listener) => {
        tap = listener
        return () => {}
      },
    },
    links: new DeepLinkRouter(table, topics, user, market.phone.entryLinks, log, findListing),
    messaging: { trackPushOpen: async (...open) => opens.push(open) > 0 },
    user,
    log,
  })
  pushes.handlePushes((result) => found.push(result))
  const tapped = async (payload: PushPayload) => {
    tap(payload)
    await expect.poll(() => logged.length).toBeGreaterThan(0)
    await settled()
  }
  return { market, places: () => found.map(({ target }) => target), found, logged, opens, tapped }
}

const home = `${site}/app/home`
const openUrl = (data?: string) => ({ campaignId: 7, messageId: 'm', defaultAction: { type: 'openUrl', data } })

test.each<[string, PushPayload, string | undefined, boolean]>([
  ['the service’s own link', { itbl: JSON.stringify(openUrl(home)), uri: `${site}/app/mail` }, '/home', true],
  ['the same on an iPhone', { itbl: openUrl(home) }, '/home', true],
  ['an empty link of the service', { itbl: openUrl(), uri: home }, undefined, true],
  ['another action, and a link beside it', { itbl: { defaultAction: { type: 'dismiss' } }, uri: home }, '/home', true],
  ['a damaged message with a link', { itbl: '{"defaultAction":', uri: home }, '/home', false],
  ['only an address', { url: home }, '/home', false],
  ['no link', {}, undefined, false],
])('a push with %s', async (_, payload, place, isReported) => {
  const { market, places, opens, tapped } = listen()
  await market.signIn()
  await tapped(payload)
  expect(places()).toEqual(place ? [`${place}?isDeepLink=true`] : [])
  expect(opens.length).toBe(isReported ? 1 : 0)
})

test.each([
  [true, 'customer@example.com'],
  [false, undefined],
])(
  'a visitor’s push waits for the sign-in, given up or not (%s), and logs hold none of the link’s secrets',
  async (signsIn, name) => {
    const { market, places, found, logged, opens, tapped } = listen()
    await tapped({ itbl: openUrl(`${site}/app/mail?code=secret#more`) })
    expect(places()).toEqual(['/mail?isDeepLink=true'])
    expect(logged).toEqual([`_interceptPushDeepLinks: ${site}/app/mail`])
    expect(opens).toEqual([])
    if (signsIn) await market.signIn()
    found[0]!.onSignInEnded!()
    await settled()
    expect(opens).toEqual([[name, { messageId: 'm', campaignId: 7 }]])
  },
)
