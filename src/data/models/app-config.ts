import { flag, int, json, list, masked, optional, real, record, text, withDefault } from '#core/values/index.ts'
import { generalTopicId } from '../topic-catalogue.ts'
import { ListingSort, PriceRange } from './listing-filters.ts'
import { LoyaltyTierKey } from './loyalty.ts'

/** The text assistant of the chat. */
export class AIConfig extends record('AIConfig', { apiKey: masked(text), model: text, temperature: real }) {}

class HomeScreenTopic extends record('HomeScreenTopic', { name: text, id: int }) {}

/** What a topic's list of advisors is filtered by when it opens. */
export class Filters extends record('Filters', {
  categoryId: withDefault(int, generalTopicId),
  skillId: optional(int),
  toolId: optional(int),
}) {}

export class Topic extends record('Topic', {
  name: text,
  id: int,
  title: text,
  description: text,
  urlFragment: withDefault(text, ''),
  filters: optional(Filters),
}) {}

export class Topics extends record('Topics', { mainTopics: list(Topic), moreTopics: list(Topic) }) {}

class Analytics extends record('Analytics', {
  logglyKey: masked(text),
  mixpanelToken: masked(text),
  mixpanelNewInstanceToken: masked(text),
  sentryDSN: masked(text),
  uxCamKey: masked(text),
  enableEmailTracking: flag,
}) {}

class Taplytics extends record('Taplytics', { sdkKey: masked(text) }) {}

/** The attribution service. */
class AppsFlyer extends record('AppsFlyer', { androidAppId: text, iOSAppId: text, devKey: masked(text) }) {}

/** The service for marketing messages. */
class Iterable extends record('Iterable', { apiKey: masked(text) }) {}

class Payments extends record('Payments', {
  ccInstanceCallback: text,
  ccInstanceURL: text,
  payPalRedirectURL: text,
}) {}

class Network extends record('Network', {
  apiURL: text,
  horoscopeBaseURL: text,
  apiVersion: text,
  hmacSecret: masked(text),
  socialAuthCallback: text,
  payments: Payments,
  rssFeedURL: text,
  validationURL: text,
}) {}

/** The real-time service. */
class PubNub extends record('PubNub', {
  authKey: masked(text),
  subscribeKey: masked(text),
  retryMaxAttempts: int,
  retryMaxDelaySeconds: int,
}) {}

/** Fraud detection. */
class Sift extends record('Sift', { accountId: text, beaconKey: masked(text), restKey: masked(text) }) {}

/** Web pages that the app opens. */
class Links extends record('Links', {
  store: text,
  advisorVideo: text,
  messagesInbox: text,
  privacyPolicy: text,
  paymentPolicy: text,
  feedbackPolicy: text,
  userAgreement: text,
  learnMore: text,
  satisfactionGuarantee: text,
  help: text,
  contactCSViaEmail: text,
  contactCSViaPhone: text,
  fullDisclaimer: text,
  tellAFriend: text,
  leavingFeedback: text,
  tavelPayInfo: text,
  shareHoroscope: text,
  shareZodiac: text,
  shareMediatab: text,
  freeMinutes: text,
  promoMinutes: text,
  rewardsExplainerPage: text,
  support: text,
}) {}

/** Legal pages, with "%s" where the locale goes. */
class LocalizedLinks extends record('LocalizedLinks', {
  privacyPolicy: text,
  userAgreement: text,
  paymentPolicy: text,
  fullDisclaimer: text,
  rewardsExplainerPage: text,
}) {}

/** The identity provider for Google and Apple accounts. */
export class SocialSignUp extends record('SocialSignUp', {
  clientId: text,
  baseUrl: text,
  tenant: text,
  redirectUrl: text,
}) {}

class VixoRewardBenefitsPoint extends record('VixoRewardBenefitsPoint', { id: int, text }) {}

export class VixoRewardCarouselModel extends record('VixoRewardCarouselModel', {
  type: LoyaltyTierKey,
  minPoint: int,
  maxPoint: optional(int),
  benefitsQuestionIds: list(int),
}) {}

class ContentStackConfig extends record('ContentStackConfig', {
  apiKey: masked(text),
  deliveryToken: masked(text),
  environment: text,
}) {}

class BestMatchConfig extends record('BestMatchConfig', { defaultRegFlow: flag }) {}

/** The card processor's form, which takes the place of the app's own where it is enabled. */
export class CheckoutConfig extends record('CheckoutConfig', {
  publicKey: text,
  scriptUrl: text,
  riskJsScriptUrl: text,
  environment: optional(text),
  isEnabled: withDefault(flag, false),
}) {}

/** The phone's wallet takes its settings as they are. */
class WalletPaymentsConfig extends record('WalletPaymentsConfig', { applePay: json }) {}

/** What the environment sets up the app with. Read once a launch. */
export class AppConfig extends record('AppConfig', {
  iosAppPackageName: text,
  androidAppPackageName: text,
  filterDefaultPriceRange: PriceRange,
  sortOptions: list(ListingSort),
  aiConfig: AIConfig,
  homeScreenTopics: list(HomeScreenTopic),
  topics: Topics,
  analytics: Analytics,
  taplytics: Taplytics,
  appsFlyer: AppsFlyer,
  iterable: Iterable,
  network: Network,
  pubNub: PubNub,
  sift: Sift,
  links: Links,
  localizedLinks: LocalizedLinks,
  filtersVersion: int,
  signup: SocialSignUp,
  vixoRewardBenefitsPoints: list(VixoRewardBenefitsPoint),
  vixoRewardCarouselItems: list(VixoRewardCarouselModel),
  contentStackConfig: ContentStackConfig,
  bestMatchConfig: BestMatchConfig,
  checkoutConfig: CheckoutConfig,
  walletPaymentsConfig: WalletPaymentsConfig,
}) {}
