import {
  DateTime,
  enumeration,
  flag,
  int,
  key,
  list,
  optional,
  real,
  record,
  text,
  type ValueOf,
  withDefault,
  wrapped,
} from '#core/values/index.ts'
import { Listing } from './listing.ts'
import { OfferBanner } from './offers.ts'

export class RedeemedOffer extends record('RedeemedOffer', { offerQualifierAmount: real }) {}

export const RedeemOfferResponse = wrapped('associatedOffer', RedeemedOffer)

export const UserOfferStatus = enumeration('UserOfferStatus', ['active', 'expired', 'redeemed'])
export type UserOfferStatus = ValueOf<typeof UserOfferStatus>

/** Which of the customer's offers are asked for. */
export const OfferType = enumeration('OfferType', ['available', 'past'])
export type OfferType = ValueOf<typeof OfferType>

/**
 * An offer that the customer holds. Its dates are wall-clock times in California. "SystemOffer", "PromotionCampaign" and
 * "AdvisorFreeMinutes" are types with a meaning, any other is an ordinary offer.
 */
export class UserOffer extends record('UserOffer', {
  type: text,
  title: optional(text),
  description: optional(text),
  startDate: DateTime,
  endDate: DateTime,
  redeemedDate: optional(DateTime),
  offerCampaignGuid: optional(text),
  offerId: optional(int),
  freeMinutes: withDefault(int, 0),
  isRetentionOffer: withDefault(flag, false),
  listingInfo: optional(Listing),
  offerBanner: optional(OfferBanner),
}) {}

/** A page of them. */
export class UserOfferResults extends record('UserOfferResults', {
  offers: key('data', optional(list(UserOffer))),
  limit: withDefault(int, 0),
  pageNumber: withDefault(int, 0),
  totalCount: key('total_count', withDefault(int, 0)),
}) {}
