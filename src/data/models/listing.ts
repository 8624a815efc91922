import { flag, int, key, list, optional, real, record, text, withDefault, wrapped } from '#core/values/index.ts'
import { AdvisorStatus, adaptCard, ChatCallAvailability, statusOf } from './advisor-status.ts'

export class Advisor extends record('Advisor', {
  id: optional(int),
  name: optional(text),
  isNew: optional(flag),
  optedIntoOffers: optional(flag),
  dateOfJoin: optional(text),
}) {}

export class ListingOffer extends record('ListingOffer', {
  shortDescription: optional(text),
  longDescription: optional(text),
  rewardType: optional(int),
  pitchType: optional(int),
}) {}

/** An advisor's offer of readings, as lists and screens show it. */
export class Listing extends record(
  'Listing',
  {
    isChatEnabled: withDefault(flag, false),
    id: int,
    callAvailability: optional(int),
    introVideo: optional(text),
    chatAvailability: optional(int),
    serviceRate: optional(text),
    bestMatchQuestion: optional(text),
    serviceRateAmount: optional(real),
    name: optional(text),
    description: optional(text),
    salesPitch: key('salespitch', optional(text)),
    title: optional(text),
    pricePerMinute: optional(real),
    starRating: optional(real),
    reviewCount: withDefault(int, 0),
    averageRating: optional(real),
    profilePictureUrl: optional(text),
    approachPictureUrl: optional(text),
    backgroundPictureUrl: optional(text),
    pictureURL: optional(text),
    categoryId: optional(int),
    categoryName: optional(text),
    parentCategoryName: optional(text),
    featuredCategoryId: optional(int),
    featuredListingBidId: optional(int),
    lastContactedDate: optional(text),
    points: optional(int),
    lifetimeTransactionCount: withDefault(int, 0),
    isFavorite: withDefault(flag, false),
    offer: optional(ListingOffer),
    listingDetailsUrl: optional(text),
    listingExtension: key('extension', optional(text)),
    isPingEnabled: optional(flag),
    advisor: optional(Advisor),
    status: optional(AdvisorStatus.orElse(null)),
    availability: optional(ChatCallAvailability),
    tags: optional(list(text)),
  },
  { adapt: adaptCard },
) {
  /** The advisor's picture, whichever way the service names it. */
  get picture() {
    return this.profilePictureUrl ?? this.pictureURL
  }

  /** In dollars a minute, whichever way the service names it. */
  get price() {
    return this.pricePerMinute ?? this.serviceRateAmount
  }

  /** In a chat, what shows their work is still better than nobody. */
  get pictureInChat() {
    return this.picture ?? this.approachPictureUrl
  }

  /** The same listing after its advisor has come or gone. */
  withAvailability(availability: ChatCallAvailability) {
    return this.with({ availability, status: statusOf(availability) })
  }
}

/** A page of listings. */
export class AdvisorListings extends record('AdvisorListings', {
  listings: key('data', optional(list(Listing))),
  limit: withDefault(int, 0),
  pageNumber: withDefault(int, 0),
  totalCount: key('total_count', withDefault(int, 0)),
}) {}

export class AvailableTime extends record('AvailableTime', { startTime: optional(text), endTime: optional(text) }) {}

export class Schedule extends record('Schedule', {
  day: optional(text),
  availableTime: optional(list(AvailableTime)),
}) {}

export class Strengths extends record('Strengths', { item: optional(text), count: optional(int) }) {}

export class HighlightedReview extends record('HighlightedReview', {
  date: optional(text),
  customerName: optional(text),
  conversationType: optional(text),
  rating: optional(real),
  comment: optional(text),
}) {}

class DiscoveryQuestions extends record('DiscoveryQuestions', {
  question: optional(text),
  answer: optional(text),
}) {}

/** An advisor's profile. */
export class Data extends record('Data', {
  approach: optional(text),
  background: optional(text),
  specialties: optional(list(text)),
  communicationStyles: optional(list(text)),
  skills: optional(list(text)),
  tools: optional(list(text)),
  languages: optional(list(text)),
  isChatEnabled: optional(flag),
  scheduleList: key('schedule', optional(list(Schedule))),
  strengths: optional(list(Strengths)),
  highlightedReviews: optional(list(HighlightedReview)),
  discoveryQuestions: optional(list(DiscoveryQuestions)),
  audioIntroUrl: optional(text),
  reviewCount: withDefault(int, 0),
  readingsCount: withDefault(int, 0),
  showWeeklySchedule: withDefault(flag, false),
  introVideoUrl: key('introVideo', optional(text)),
  listingId: int,
  title: withDefault(text, ''),
  salespitch: optional(text),
  pricePerMinute: optional(real),
  starRating: withDefault(real, 0),
  profilePictureUrl: optional(text),
  approachPictureUrl: optional(text),
  backgroundPictureUrl: optional(text),
  categoryId: optional(int),
  categoryName: optional(text),
  parentCategoryName: optional(text),
  featuredCategoryId: optional(int),
  featuredListingBidId: optional(int),
  lastContactedDate: optional(text),
  advisor: optional(Advisor),
  availability: optional(ChatCallAvailability),
  status: optional(AdvisorStatus.orElse(null)),
  tags: optional(list(text)),
  isPingEnabled: optional(flag),
  isFavorite: withDefault(flag, false),
  listingExtension: key('extension', optional(text)),
  offer: optional(ListingOffer),
}) {
  /** The profile as the listing that it belongs to. */
  toAdvisorListing() {
    const { listingId, salespitch, introVideoUrl, availability } = this
    return new Listing({
      ...this,
      id: listingId,
      salesPitch: salespitch,
      introVideo: introVideoUrl,
      status: availability && statusOf(availability),
    })
  }
}

/** The reply to a look-up of a profile. */
export const ListingV2 = wrapped('data', Data)
