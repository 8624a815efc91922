import { Token } from '#core/locator/service-locator.ts'
import { list, masked, record, text, withDefault } from '#core/values/index.ts'
import type { AppConfig } from './models/app-config.ts'
import type { MarketingCampaigns } from './models/remote-content.ts'

/** What the app is set up with, the same for the whole run. Its addresses are absolute. */
export const appConfig = new Token<AppConfig>('AppConfig')

/** The campaigns that were running when the app started. */
export const marketingCampaigns = new Token<MarketingCampaigns>('MarketingCampaigns')

/** Opens the feed of horoscopes, and nothing else: whoever unpacks the app can read it. */
export class HoroscopeAccount extends record('HoroscopeAccount', { user: masked(text), password: masked(text) }) {}

/** Addresses that only the packaged configuration gives. */
export class ServiceSettings extends record('ServiceSettings', {
  /** Serves the remote configuration, a file an entry. */
  remoteConfigURL: text,
  /** Tells from which country a request comes. */
  countryLookupURL: text,
  /** The publish/subscribe service. */
  realTimeURL: text,
  productAnalyticsURL: text,
  /** The service for marketing messages. */
  messagingURL: text,
  /** Takes from browsers what phones tell the services that only they have clients of. */
  phoneServicesURL: text,
  /** Corrects what customers write in a chat, where the configuration has a key for it. */
  textCompletionURL: text,
  horoscopeAccount: HoroscopeAccount,
  /** The site of the links by which the attribution service leads into the app. */
  attributionLinksURL: text,
  /** Where the identity provider keeps its tenants: follows the tenant's name in its addresses. */
  identityDomain: text,
  /** Where the pictures of campaigns are kept, as these name it, and the address that serves them. */
  pictureBucket: withDefault(text, ''),
  pictureStorageURL: withDefault(text, ''),
  /** The web sites whose links open the installed app, the main one first. */
  entryLinks: withDefault(list(text), []),
}) {}

export const serviceSettings = new Token<ServiceSettings>('ServiceSettings')
