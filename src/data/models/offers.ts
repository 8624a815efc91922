import {
  DateTime,
  enumeration,
  flag,
  int,
  key,
  list,
  masked,
  optional,
  real,
  record,
  text,
  type ValueOf,
  withDefault,
  wrapped,
} from '#core/values/index.ts'

/** What an offer gives. Banners say it by name, other replies by `code`. */
export const RewardType = enumeration('RewardType', {
  money: { code: 1 },
  time: { code: 5 },
  undefined: { code: 2 },
})
export type RewardType = ValueOf<typeof RewardType>

const reward = {
  id: int,
  expirationDate: DateTime,
  tinyDescription: text,
  terms: text,
  rewardType: RewardType.orElse('undefined'),
  rewardAmount: real,
  /** What the customer has to add to get it. */
  qualifierAmount: real,
}
const rewardByCode = { ...reward, rewardType: RewardType.by('code').orElse('undefined') }

/** An offer of money or minutes. */
export class RewardOffer extends record('RewardOffer', reward) {}

/** One that a signed-in customer can redeem. */
export class PrequalifiedOffer extends record('PrequalifiedOffer', rewardByCode) {
  get isPrequalified() {
    return true as const
  }
}

/** One that also strangers get. */
export class SpecialOffer extends record('SpecialOffer', {
  ...rewardByCode,
  shortDescription: text,
  isOfferAssociatedAndNotRewarded: flag,
  isOptInOffer: flag,
  token: optional(masked(text)),
}) {
  get isPrequalified() {
    return false as const
  }
}

export const SpecialOfferResponse = wrapped('specialOffer', optional(SpecialOffer))
export const PrequalifiedOfferResponse = wrapped('prequalifiedOffers', optional(list(PrequalifiedOffer)))

/** An offer as banners show it. `expirationDate` is a text to be shown. */
export class OfferBanner extends record('OfferBanner', {
  offer: RewardOffer,
  title: text,
  details: text,
  expirationDetails: text,
  expirationDate: text,
  redeemNow: text,
  isPrequalified: flag,
}) {}

/** Whether the customer still qualifies for an offer: "NotQualified" if not. */
class OfferQualification extends record('OfferQualification', { qualificationResult: text }) {}

export const OfferQualificationResponse = wrapped('userOfferQualification', OfferQualification)

class OfferAdvisorListing extends record('OfferAdvisorListing', {
  id: withDefault(int, 0),
  name: optional(text),
  description: optional(text),
  listingTitle: optional(text),
  profilePictureUrl: optional(text),
}) {}

/** Free minutes that an advisor gives to the customer. */
export class Offer extends record('Offer', {
  freeMinutes: optional(int),
  expireInDays: optional(int),
  advisor: key('listingInfo', optional(OfferAdvisorListing)),
}) {}
