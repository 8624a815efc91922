import {
  enumeration,
  flag,
  int,
  type JsonObject,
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

/** An advisor as a whole. `text` is the word for it in reports, the codes are those of older services. */
export const AdvisorStatus = enumeration('AdvisorStatus', {
  available: { text: 'available', callCode: 1, chatCode: 2 },
  unavailable: { text: 'unavailable', callCode: 12, chatCode: 1 },
  away: { text: 'away', callCode: 3, chatCode: 3 },
  offline: { text: 'offline', callCode: 12, chatCode: 1 },
  arrange: { text: 'arrange', callCode: 10, chatCode: 4 },
  sendEmail: { text: 'send_mail', callCode: 12, chatCode: 1 },
  requestAppointment: { text: 'request_appointment', callCode: 12, chatCode: 1 },
  busy: { text: 'busy', callCode: 3, chatCode: 3 },
})
export type AdvisorStatus = ValueOf<typeof AdvisorStatus>

/** An advisor's chats, or calls, right now. */
export const StatusAvailability = enumeration('StatusAvailability', ['available', 'busy', 'offline'])
export type StatusAvailability = ValueOf<typeof StatusAvailability>

/** What customers can do meanwhile. */
export const ActionAvailability = enumeration('ActionAvailability', ['arrange', 'mail', 'appointment'])
export type ActionAvailability = ValueOf<typeof ActionAvailability>

export class AvailabilityStatus extends record('AvailabilityStatus', {
  status: withDefault(StatusAvailability.orElse('offline'), 'offline'),
  action: optional(ActionAvailability.orElse(null)),
}) {}

const offline = new AvailabilityStatus()

export class ChatCallAvailability extends record('ChatCallAvailability', {
  chat: withDefault(AvailabilityStatus, offline),
  call: withDefault(AvailabilityStatus, offline),
}) {}

/** A `ChatCallAvailability`, or its JSON as services send it. */
interface BothParts {
  chat?: { status?: unknown } | null
  call?: { status?: unknown; action?: unknown } | null
}

/** The advisor as a whole: a call that can't even be arranged counts as busy. */
function statusOf({ chat, call }: BothParts): AdvisorStatus {
  if (chat?.status === 'available' || call?.status === 'available') return 'available'
  return call?.action == null || chat?.status === 'busy' ? 'busy' : 'offline'
}

// Older services name an advisor's availability by a number for calls and another one for chats.

export const CallStatus = enumeration('CallStatus', {
  availableAlert: { code: 0, status: 'available', action: 'mail' },
  available: { code: 1, status: 'available', action: null },
  busySendEmail: { code: 2, status: 'busy', action: 'mail' },
  busyAPPT: { code: 3, status: 'busy', action: 'appointment' },
  busyArrange: { code: 4, status: 'busy', action: 'arrange' },
  awayArrange: { code: 5, status: 'offline', action: 'arrange' },
  awaySendEmail: { code: 6, status: 'offline', action: 'mail' },
  awayAPPT: { code: 7, status: 'offline', action: 'appointment' },
  busyMailTakingCalls: { code: 8, status: 'busy', action: 'mail' },
  busyMail: { code: 9, status: 'busy', action: 'mail' },
  arrange: { code: 10, status: 'available', action: 'arrange' },
  appt: { code: 11, status: 'available', action: 'appointment' },
  away: { code: 12, status: 'offline', action: null },
})
export type CallStatus = ValueOf<typeof CallStatus>

export const ChatStatus = enumeration('ChatStatus', {
  unknown: { code: 0, status: 'offline', action: null },
  unavailable: { code: 1, status: 'offline', action: null },
  available: { code: 2, status: 'available', action: null },
  busy: { code: 3, status: 'busy', action: 'arrange' },
  arrange: { code: 4, status: 'busy', action: 'arrange' },
})
export type ChatStatus = ValueOf<typeof ChatStatus>

const partsOfCodes = (chatCode: unknown, callCode: unknown): BothParts => ({
  chat: ChatStatus.of(ChatStatus.find('code', chatCode) ?? 'unknown'),
  call: CallStatus.of(CallStatus.find('code', callCode) ?? 'away'),
})

/** The numbers for a status text. A part of the word is enough: "mail" stands for `sendEmail`. */
function codesOfStatus(status: unknown) {
  const fits = (member: AdvisorStatus) => typeof status === 'string' && AdvisorStatus.of(member).text.includes(status)
  return AdvisorStatus.of(AdvisorStatus.members.find(fits) ?? 'offline')
}

/** Cards come with either form of availability. The app gets both, and what follows from them. */
function adaptCard(card: JsonObject): JsonObject {
  const isCode = typeof card.availability === 'number'
  const availability = isCode ? partsOfCodes(card.chatAvailability ?? 0, card.availability) : card.availability
  if (typeof availability !== 'object' || availability === null) return card
  const { chat, call }: BothParts = availability
  return {
    ...card,
    callAvailability: isCode ? card.availability : codesOfStatus(call?.status).callCode,
    chatAvailability: isCode ? (card.chatAvailability ?? 0) : codesOfStatus(chat?.status).chatCode,
    advisor: card.advisor ?? { id: card.advisorId, name: card.name },
    status: statusOf(availability),
    availability,
  }
}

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

export class DiscoveryQuestions extends record('DiscoveryQuestions', {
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
