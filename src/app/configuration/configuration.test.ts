import { readFileSync } from 'node:fs'
import { expect, test, vi } from 'vitest'
import { TestClock } from '#core/controller/test-clock.ts'
import { pause } from '#core/timing/index.ts'
import { AppConfig } from '#data/models/app-config.ts'
import { createSandbox } from '#sandbox'
import { readConfiguration } from '../../../build/packaged-configuration.ts'
import { loadAppConfig, loadDeepLinkConfig, loadMarketingCampaigns } from './load-configuration.ts'
import { RemoteConfigClient, type RemoteConfigService } from './remote-config.ts'
import { RemoteConfigFiles } from './remote-config-files.ts'
import { remoteEntries } from './remote-entries.ts'

const read = (file: string) => readFileSync(`config/${file}`, 'utf8')
const remoteWith = (entries: Record<string, string>) =>
  new RemoteConfigClient({ fetch: async () => {}, read: async (entry) => entries[entry] ?? '' })

test.each(['production', 'stage', 'dev'])('the packaged configuration for %s is complete', (environment) => {
  const config = AppConfig.fromJson(readConfiguration(read(`app_config_${environment}.json`)))
  expect(config.topics.mainTopics.at(-1)?.id).toBe(0)
  expect(config.sortOptions.filter(({ sortType }) => sortType === 'FeaturedListings')).toHaveLength(1)
})

test.each([
  ['apiURL', 'network.apiURL: expected text, found nothing'],
  ['entryLinks', 'services.misspelt: the app knows no such field'],
])('no app is built with a configuration that misspells %s', (name, complaint) => {
  const text = read('app_config_production.json').replace(`"${name}"`, '"misspelt"')
  expect(() => readConfiguration(text)).toThrow(`Configuration.${complaint}`)
})

test.each([
  ['a newer one counts', read('app_config_production.json').replace('/api/', '/new/'), '/new/', 0],
  ['one with a gap is reported and not used', '{"network": {"apiURL": "/bad/"}}', '/api/', 1],
  ['so is one that is no JSON', 'oops', '/api/', 1],
  ['a missing one is none', '', '/api/', 0],
])('remote configuration: %s', async (_, text, apiPath, reports) => {
  const report = vi.fn()
  const config = await loadAppConfig(remoteWith({ app_configuration_production: text }), report)
  expect(config.network.apiURL).toBe(location.origin + apiPath)
  expect(report).toHaveBeenCalledTimes(reports)
})

test('all readers share one fetch and wait two seconds for it, then take what there is', async () => {
  const clock = new TestClock()
  const service = { fetch: vi.fn(() => new Promise<void>(() => {})), read: async () => 'from before' }
  const remote = new RemoteConfigClient(service satisfies RemoteConfigService, clock)
  const values: string[] = []
  for (const entry of remoteEntries) void remote.read(entry).then((value) => values.push(value))
  await clock.advance(1999)
  expect(values).toEqual([])
  await clock.advance(1)
  expect(values).toEqual(remoteEntries.map(() => 'from before'))
  expect(service.fetch).toHaveBeenCalledTimes(1)
})

test('links that a slow line brings late at the first launch are followed all the same', async () => {
  const clock = new TestClock()
  let text = ''
  const fetch = async () => {
    await pause(5_000, clock)
    text = read('remote/deeplinks_production.json')
  }
  const links = loadDeepLinkConfig(new RemoteConfigClient({ fetch, read: async () => text }, clock))
  await clock.advance(5_000)
  expect((await links).deepLinks).not.toEqual([])
})

test('of the campaigns only those that run today stay; one that is spoilt takes all with it', async () => {
  const campaign = { campaignName: 'a', title: '', description: '', imageUrl: '' }
  const year = new Date().getFullYear()
  const running = { ...campaign, startDate: `${year}-01-01T00:00:00`, endDate: `${year + 1}-01-01T00:00:00` }
  const over = { ...campaign, startDate: '2020-01-01T00:00:00', endDate: '2020-01-02T00:00:00' }
  const load = async (marketingCampaignList: object[]) =>
    (await loadMarketingCampaigns(remoteWith({ campaign_production: JSON.stringify({ marketingCampaignList }) })))
      .marketingCampaignList.length
  expect(await load([over, running])).toBe(1)
  expect(await load([running, { ...over, endDate: 'soon' }])).toBe(0)
})

test('a spoilt table of links is an empty one', async () => {
  expect((await loadDeepLinkConfig(remoteWith({ deeplinks_production: '[]' }))).deepLinks).toEqual([])
})

test('the entries are kept on the device, which asks again after ten minutes', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const sandbox = createSandbox()
  const entries = sandbox.control.remoteEntries
  vi.stubGlobal('fetch', (address: URL) => sandbox.fetch(new Request(address)))
  const open = () => new RemoteConfigFiles('http://localhost/sandbox/remote-config/', ['deeplinks_production', 'none'])
  const launch = async () => {
    const remote = open()
    await remote.fetch().catch(() => {})
    return [await remote.read('deeplinks_production'), await remote.read('none')]
  }

  entries.set('deeplinks_production', 'first')
  expect(await launch()).toEqual(['first', ''])
  entries.set('deeplinks_production', 'second')
  expect(await launch()).toEqual(['first', ''])
  vi.advanceTimersByTime(10 * 60_000)
  sandbox.control.isOffline = true
  expect(await launch()).toEqual(['first', ''])
  sandbox.control.isOffline = false
  expect(await launch()).toEqual(['second', ''])
})
