import { asText, flag, int, json, key, list, optional, record, text, withDefault, wrapped } from '#core/values/index.ts'

class UserFeedback extends record('UserFeedback', { id: optional(int), userName: optional(text) }) {}

/** Whether a session can be rated: then "ELIGIBLE" is in its `status`. The rest is there once it has been. */
export class FeedbackStatus extends record('FeedbackStatus', {
  id: optional(int),
  date: optional(text),
  targetType: optional(text),
  targetId: optional(text),
  rating: optional(int),
  ratingQuality: key('rating_technicalquality', optional(json)),
  user: optional(UserFeedback),
  status: list(text),
}) {}

/** A customer's rating of a session. */
export class SessionReview extends record('SessionReview', { rating: int, review: text }) {}

/** The same as the history of transactions shows it, 0 for none. */
export class CustomerFeedback extends record('CustomerFeedback', {
  rating: withDefault(int, 0),
  description: optional(text),
}) {}

/** Whether a session has worked: 5 if so, 1 if not. `sessionType` is the code of a `MajorType`. */
export class TechnicalFeedback extends record('TechnicalFeedback', {
  rating: int,
  sessionId: int,
  sessionType: int,
  fromAdvisor: flag,
  reasonIds: list(int),
  comment: optional(text),
}) {}

/** Sends one, and answers it. */
export const TechnicalFeedbackRequest = wrapped('technicalFeedback', TechnicalFeedback)

export class CustomerTechnicalFeedback extends record('CustomerTechnicalFeedback', {
  id: int,
  ...TechnicalFeedback.fields,
}) {}

const person = { id: asText(int), username: optional(text) }

class ListingSessionCustomer extends record('ListingSessionCustomer', person) {}

class ListingSessionAdvisor extends record('ListingSessionAdvisor', person) {}

class ListingSessionListing extends record('ListingSessionListing', {
  id: asText(int),
  advisor: ListingSessionAdvisor,
}) {}

/** A session that waits for a rating. `type` holds the word "chat", in any case, if it was one. */
export class ListingSession extends record('ListingSession', {
  id: asText(int),
  customer: ListingSessionCustomer,
  listing: ListingSessionListing,
  date: text,
  type: text,
}) {}

export const ListingSessionsPage = wrapped('data', list(ListingSession))
