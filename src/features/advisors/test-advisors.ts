import { marketingCampaigns } from '#data/configuration.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { MarketingCampaigns } from '#data/models/remote-content.ts'
import { availabilityChannelManager } from './live/availability-channel-manager.ts'
import { TestChannels } from './live/test-channels.ts'
import { registerAdvisorsServices } from './register.ts'

/** A marketplace with the services of this feature. The test says who comes and goes, by `channels`. */
export function advisorsMarketplace() {
  const market = customerMarketplace()
  const channels = new TestChannels()
  const { services, control } = market
  services.lazySingleton(marketingCampaigns, () => {
    return MarketingCampaigns.fromJson(JSON.parse(control.remoteEntries.get('campaign_production')!))
  })
  services.load(registerAdvisorsServices)
  services.load((services) => services.lazySingleton(availabilityChannelManager, () => channels as never))
  return Object.assign(market, { channels })
}
