import { flag, int, list, optional, record, text, withDefault, wrapped } from '#core/values/index.ts'

/** What a customer wrote about a reading. `type` is the kind of conversation, such as "TwoPartyCall". */
export class Review extends record('Review', {
  topic: optional(text),
  feedbackDate: optional(text),
  ratedByUserName: optional(text),
  rating: optional(int),
  comment: optional(text),
  type: optional(text),
  activityId: optional(int),
  consumerAccountStatus: optional(int),
}) {}

/** A page of an advisor's reviews. Pages count from 1 here, and from 0 in the request. */
export class ListingFeedbacks extends record('ListingFeedbacks', {
  feedbacks: optional(list(Review)),
  totalCount: withDefault(int, 0),
  pageIndex: withDefault(int, 1),
  pageSize: withDefault(int, 5),
  hasNextPage: withDefault(flag, false),
}) {}

export const FeedbackResponse = wrapped('listingFeedbacks', optional(ListingFeedbacks))
