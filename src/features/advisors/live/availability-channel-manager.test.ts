import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { RealTime } from '#core/realtime/index.ts'
import { RTAdvisorAvailability } from '#data/models/advisor-availability.ts'
import type { Listing } from '#data/models/listing.ts'
import { FilterParams } from '#data/models/listing-filters.ts'
import { Listings } from '../listings/listings.ts'
import {
  AvailabilityChannelManager,
  type AvailabilityWatcher,
  applyListingAvailability,
} from './availability-channel-manager.ts'

let marketplace: TestMarketplace
let manager: AvailabilityChannelManager
let watchers: AvailabilityWatcher[]
let advisors: readonly Listing[]
/** The subscriptions that are waiting for news, each as its channels. */
let subscriptions: Set<string[]>
/** While the phone sleeps, no news reaches it. */
let isAsleep: boolean
/** An advisor whose news come in a form that nobody knows. */
let toldOtherwise: number

beforeEach(async () => {
  marketplace = new TestMarketplace()
  watchers = []
  subscriptions = new Set()
  isAsleep = false
  toldOtherwise = 0
  vi.stubGlobal('fetch', async (input: RequestInfo, init?: RequestInit) => {
    const request = new Request(input, init)
    const channels = /subscribe\/[^/]+\/([^/]+)/.exec(request.url)?.[1]?.split(',')
    if (!channels) return marketplace.fetch(request)
    subscriptions.add(channels)
    const end = () => subscriptions.delete(channels)
    request.signal.addEventListener('abort', end)
    const news = await marketplace.fetch(request).finally(end)
    if (toldOtherwise) return new Response((await news.text()).replaceAll(`"AdvisorId":${toldOtherwise}`, '"id":7'))
    return isAsleep ? new Promise(() => {}) : news
  })
  const realTime = new RealTime({
    address: 'http://localhost/sandbox/realtime',
    retries: { retryMaxAttempts: 10, retryMaxDelaySeconds: 30 },
    phone: marketplace.phone,
    connectivity: marketplace.connectivity,
    clock: marketplace.clock,
  })
  const { api, store, clock } = marketplace
  const log = { logError: (text: string) => void marketplace.logged.push(text) }
  manager = new AvailabilityChannelManager({ api, realTime, store, log, clock })
  const search = { pageNumber: 1, limit: 4, filter: new FilterParams({ status: 'any' }) }
  advisors = (await new Listings(api, 'unknown').searchListings(search)).listings!
})

afterEach(() => {
  for (const watcher of watchers) watcher.close()
})

/** What a screen that shows these advisors hears. */
function watch(...shown: Listing[]) {
  const heard: RTAdvisorAvailability[] = []
  const onMissed = vi.fn()
  const watcher = manager.createWatcher((change) => heard.push(change), onMissed)
  watchers.push(watcher)
  watcher.watchListingsAvailability(shown)
  return { watcher, heard, onMissed }
}

const idsOf = (heard: readonly RTAdvisorAvailability[]) => heard.map(({ advisorId }) => advisorId)
const channelsOf = (...shown: Listing[]) => shown.map(({ advisor }) => `availability-${advisor!.id}`).sort()
const subscribed = () => [...subscriptions].flat().sort()
/** Waits until the app listens for these advisors, and no others. */
const listensFor = (...shown: Listing[]) => expect.poll(() => subscribed()).toEqual(channelsOf(...shown))

const change = ({ name }: Listing, state: string) => marketplace.control.choose('Advisors', name!, 'state', state)

test('screens hear of their own advisors, and one that ends leaves the others alone', async () => {
  const [anna, ben, cleo] = advisors as [Listing, Listing, Listing]
  const list = watch(anna, ben)
  await listensFor(anna, ben)
  const profile = watch(ben, cleo)
  await listensFor(anna, ben, cleo)
  for (const advisor of [anna, ben, cleo]) change(advisor, 'calls only')
  await expect.poll(() => profile.heard).toHaveLength(2)
  expect(idsOf(list.heard)).toEqual([anna.advisor!.id, ben.advisor!.id])
  expect(idsOf(profile.heard)).toEqual([ben.advisor!.id, cleo.advisor!.id])

  profile.watcher.watchListingsAvailability([ben])
  await listensFor(anna, ben)
  list.watcher.close()
  change(ben, 'offline')
  await expect.poll(() => profile.heard).toHaveLength(3)
  expect(list.heard).toHaveLength(2)

  profile.watcher.stop()
  await expect.poll(() => subscribed()).toEqual([])
  profile.watcher.watchListingsAvailability([cleo])
  await listensFor(cleo)
})

test('what changed between a list and its subscription is heard as well', async () => {
  change(advisors[0]!, 'busy')
  const { heard } = watch(advisors[0]!)
  await expect.poll(() => heard.at(-1)?.availability.call.status).toBe('busy')
})

test('what changed while the network was gone is made up for', async () => {
  const { heard } = watch(advisors[0]!)
  await listensFor(advisors[0]!)
  marketplace.control.isOffline = true
  await marketplace.connectivity.start()
  change(advisors[0]!, 'busy')
  marketplace.control.isOffline = false
  await marketplace.clock.advance(5_000)
  await expect.poll(() => heard.at(-1)?.availability.call.status).toBe('busy')
})

test('what changed while the phone slept is made up for', async () => {
  const { heard, onMissed } = watch(advisors[0]!)
  await listensFor(advisors[0]!)
  isAsleep = true
  change(advisors[0]!, 'busy')
  await expect.poll(subscribed).toEqual([])
  isAsleep = false
  marketplace.phone.lifeCycle.happen('resumed')
  await expect.poll(() => heard.at(-1)?.availability.call.status).toBe('busy')
  expect(onMissed).not.toHaveBeenCalled()

  // The service doesn't keep events for that long.
  marketplace.phone.lifeCycle.happen('paused')
  await marketplace.clock.advance(3_600_000)
  marketplace.phone.lifeCycle.happen('resumed')
  await expect.poll(() => onMissed.mock.calls).toHaveLength(1)
})

test('a failed registration is logged and tried again', async () => {
  marketplace.control.disturb('POST /api/availability-channels', { answer: 500, times: 1 })
  const { onMissed } = watch(advisors[0]!)
  await expect.poll(() => marketplace.logged.join()).toContain('Realtime Logger Error Key ')
  await marketplace.clock.advance(10_000)
  await listensFor(advisors[0]!)
  expect(onMissed).toHaveBeenCalledOnce()
})

test('a registration whose answer gets lost holds nobody up for long', async () => {
  marketplace.control.disturb('POST /api/availability-channels', { answer: 'silence', times: 1 })
  const begin = marketplace.clock.now()
  watch(advisors[0]!)
  const subscribedLater = () => marketplace.clock.advance(1_000).then(subscribed)
  await expect.poll(subscribedLater, { timeout: 5_000 }).toEqual(channelsOf(advisors[0]!))
  expect(marketplace.clock.now() - begin).toBeLessThan(20_000)
})

test('events of a changed form are logged once, and others still count', async () => {
  const [anna, ben] = advisors as [Listing, Listing]
  const { heard } = watch(anna, ben)
  await listensFor(anna, ben)
  toldOtherwise = anna.advisor!.id!
  for (const state of ['busy', 'offline', 'busy']) change(anna, state)
  change(ben, 'busy')
  await expect.poll(() => idsOf(heard)).toEqual([ben.advisor!.id])
  expect(marketplace.logged).toHaveLength(1)
})

test('new keys are asked for when the service refuses the old ones', async () => {
  const { heard } = watch(advisors[0]!)
  await listensFor(advisors[0]!)
  marketplace.control.reset()
  marketplace.phone.lifeCycle.happen('resumed')
  const statusLater = async () => {
    await marketplace.clock.advance(10_000)
    change(advisors[0]!, 'busy')
    return heard.at(-1)?.availability.call.status
  }
  await expect.poll(statusLater).toBe('busy')
})

test('a change touches the listings of that advisor and no others', () => {
  const availability = advisors[0]!.availability!
  const changed = applyListingAvailability(
    advisors,
    new RTAdvisorAvailability({ advisorId: advisors[1]!.advisor!.id!, availability }),
  )
  expect(changed[1]).toMatchObject({ availability, isFavorite: advisors[1]!.isFavorite })
  expect(changed[0]).toBe(advisors[0])
})
