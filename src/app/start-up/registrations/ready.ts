import type { PageStack } from '#core/navigation/index.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import type { ServiceSettings } from '#data/configuration.ts'
import type { AppConfig } from '#data/models/app-config.ts'
import type { DeepLinks, MarketingCampaigns } from '#data/models/remote-content.ts'

/** What is there before any service is made. */
export interface Ready {
  readonly navigation: PageStack
  readonly store: SecuredStore
  readonly settings: ServiceSettings
  readonly config: AppConfig
  readonly links: Promise<DeepLinks>
  readonly campaigns: MarketingCampaigns
}
