import { importInReach } from '#core/platform/index.ts'
import { DateTime } from '#core/values/index.ts'
import { ServiceSettings } from '#data/configuration.ts'
import { AppConfig } from '#data/models/app-config.ts'
import { DeepLinks, type MarketingCampaign, MarketingCampaigns } from '#data/models/remote-content.ts'
import type { RemoteConfigClient } from './remote-config.ts'
import { campaignsEntry, configurationEntry, deepLinksEntry } from './remote-entries.ts'

/** A configuration's JSON. Addresses may stand there relative to the app's own: here they become whole. */
const parse = (text: string): unknown =>
  JSON.parse(text, (_, value) =>
    typeof value === 'string' && /^\/(?!\/)/.test(value) ? location.origin + value : value,
  )

/** The packaged configuration's `services`, as JSON. The build puts them here. */
declare const PACKAGED_SERVICES: string

export const loadServiceSettings = () => ServiceSettings.fromJson(parse(PACKAGED_SERVICES))

/** The remote configuration, or else the packaged one. Of a remote one that can't be read nothing is used. */
export async function loadAppConfig(remote: RemoteConfigClient, report: (error: unknown) => void): Promise<AppConfig> {
  const text = await remote.read(configurationEntry).catch(() => '')
  try {
    if (text) return AppConfig.fromJson(parse(text))
  } catch (error) {
    report(error)
  }
  const { default: packaged } = await importInReach(() => import('#packaged-config?raw'))
  return AppConfig.fromJson(parse(packaged))
}

/** The links into the app; none when the entry can't be read. Whoever follows one waits for them. */
export async function loadDeepLinkConfig(remote: RemoteConfigClient): Promise<DeepLinks> {
  try {
    return DeepLinks.fromJson(JSON.parse(await remote.readWhenThere(deepLinksEntry)))
  } catch {
    return DeepLinks.fromJson({})
  }
}

/** The campaigns that run right now; none when the entry can't be read. */
export async function loadMarketingCampaigns(remote: RemoteConfigClient): Promise<MarketingCampaigns> {
  try {
    const { marketingCampaignList } = MarketingCampaigns.fromJson(JSON.parse(await remote.read(campaignsEntry)))
    const now = Date.now()
    const isRunning = ({ startDate, endDate }: MarketingCampaign) =>
      momentOf(startDate) <= now && now <= momentOf(endDate)
    return new MarketingCampaigns({ marketingCampaignList: marketingCampaignList.filter(isRunning) })
  } catch {
    return new MarketingCampaigns({ marketingCampaignList: [] })
  }
}

const momentOf = (text: string) => DateTime.fromJson(text).toDate().getTime()
