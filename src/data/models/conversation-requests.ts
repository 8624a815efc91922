import {
  asText,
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
} from '#core/values/index.ts'
import { union } from '#core/values/union.ts'

// A conversation request is a customer's place in an advisor's line. It lives on the GraphQL service, which leaves out
// what a query doesn't ask for: so nothing in a reply is required. Ids are digits, times ISO 8601 texts.

const typeName = { sTypename: key('__typename', optional(text)) }

const AdvisorConversationRequestConversationType = enumeration('AdvisorConversationRequestConversationType', {
  chat: 'CHAT',
  call: 'CALL',
  unknown: 'UNKNOWN',
})

/** Asks for a place in the line. */
export class MakeAdvisorConversationRequest extends record('MakeAdvisorConversationRequest', {
  listingId: asText(int),
  forConversationType: AdvisorConversationRequestConversationType,
}) {}

/** A state that an advisor can choose for calls. The selected one holds; "Offline" means none. */
class CallAvailability extends record('CallAvailability', {
  ...typeName,
  type: optional(text),
  acceptingAppointments: optional(flag),
  selectedAsOf: optional(text),
  isSelected: optional(flag),
}) {}

/** Whether an advisor can be reached. "Unavailable" means not by chat. */
export class Availability extends record('Availability', {
  ...typeName,
  callAvailability: optional(list(CallAvailability)),
  chatAvailability: optional(text),
}) {}

/** The customer who waits, or the advisor whom they wait for. */
class RequestedBy extends record('RequestedBy', {
  ...typeName,
  id: optional(text),
  userName: optional(text),
  availability: optional(Availability),
}) {}

class AdvisorGraphQl extends record('AdvisorGraphQl', { id: optional(text), userName: optional(text) }) {}

class Category extends record('Category', { name: optional(text) }) {}

class PricePerMinute extends record('PricePerMinute', { amount: optional(real) }) {}

class DefaultGraphQL extends record('DefaultGraphQL', { uri: optional(text) }) {}

class Picture extends record('Picture', { defaultImage: key('default', optional(DefaultGraphQL)) }) {}

/** The listing that a request is for. */
class OnListing extends record('OnListing', {
  ...typeName,
  id: optional(text),
  title: optional(text),
  picture: optional(Picture),
  numberOfRatings: optional(int),
  averageRating: optional(real),
  advisor: optional(AdvisorGraphQl),
  category: optional(Category),
  pricePerMinute: optional(PricePerMinute),
}) {}

/** A new request. */
class RequestAdvisorConversation extends record('RequestAdvisorConversation', {
  ...typeName,
  id: optional(text),
  queuePosition: optional(int),
  requestedAt: optional(text),
  expiresAt: optional(text),
  requestedBy: optional(RequestedBy),
  requestedFor: optional(RequestedBy),
  forConversationType: optional(text),
  estimatedWaitTime: optional(text),
  onListing: optional(OnListing),
  status: optional(text),
}) {}

export class ArrangeConversationResponse extends record('ArrangeConversationResponse', {
  ...typeName,
  requestAdvisorConversation: optional(RequestAdvisorConversation),
}) {}

/** A request in the customer's list. Once its status is "servicing", in any case, the advisor is ready. */
export class Node extends record('Node', {
  id: optional(text),
  requestedFor: optional(RequestedBy),
  onListing: optional(OnListing),
  estimatedWaitTime: optional(text),
  expiresAt: optional(text),
  status: optional(text),
  queuePosition: optional(int),
  forConversationType: optional(AdvisorConversationRequestConversationType.orElse('unknown')),
}) {}

class Edge extends record('Edge', { node: optional(Node) }) {}

class AdvisorConversationRequests extends record('AdvisorConversationRequests', {
  ...typeName,
  edges: optional(list(Edge)),
}) {}

class ViaSms extends record('ViaSms', { ...typeName, enabled: optional(flag) }) {}

class Notifications extends record('Notifications', { ...typeName, viaSms: optional(ViaSms) }) {}

class Profile extends record('Profile', { ...typeName, notifications: optional(Notifications) }) {}

/** The customer, with their requests and whether text messages reach them. */
class CurrentUser extends record('CurrentUser', {
  ...typeName,
  profile: optional(Profile),
  advisorConversationRequests: optional(AdvisorConversationRequests),
}) {}

export class ArrangeConversationsGraphQlResponse extends record('ArrangeConversationsGraphQlResponse', {
  currentUser: optional(CurrentUser),
}) {}

/** An advisor's line: how many wait, and for how long. */
class ConversateWaitList extends record('ConversateWaitList', {
  ...typeName,
  awaiting: optional(int),
  estimatedWaitTime: optional(text),
}) {}

export class AdvisorQueryResponse extends record('AdvisorQueryResponse', {
  ...typeName,
  id: optional(text),
  userName: optional(text),
  availability: optional(Availability),
  conversateWaitList: optional(ConversateWaitList),
}) {}

class ListingResponse extends record('ListingResponse', {
  ...typeName,
  advisor: optional(AdvisorQueryResponse),
}) {}

/** What a customer sees before they get in line. */
export class WaitlistQueryResponse extends record('WaitlistQueryResponse', {
  ...typeName,
  listing: optional(ListingResponse),
  currentUser: optional(CurrentUser),
}) {}

/** Why there is no place in the line. */
export const FailureEntity = union('FailureEntity', {
  graphQLFailure: { message: text },
  noConnectionFailure: {},
  noDataFailure: {},
  /** An error that nobody expected, as text, and where it came from. */
  unknownFailure: { e: text, str: text },
})
export type FailureEntity = ValueOf<typeof FailureEntity>
