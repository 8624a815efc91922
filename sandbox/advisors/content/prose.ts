/**
 * What advisors of one field say. `{name}`, `{she}` and `{her}` stand for the advisor; a capital first letter is
 * kept.
 */
export interface Prose {
  /** By topic. Every title belongs to one advisor, so the titles decide how many advisors there are. */
  titles: Record<number, string[]>
  pitches: string[]
  approaches: string[]
  questions: { question: string; answer: string }[]
  /** Lukewarm ones begin with their stars. */
  reviews: string[]
}

/** What people say whatever their field: it completes the prose of each. */
export interface Manner {
  /** Ends a pitch. */
  closings: string[]
  /** Ends an approach. */
  habits: string[]
  /** Life before the readings, then life now: together a background. */
  pasts: string[]
  presents: string[]
  /** In place of life now, for those who have just joined. */
  beginning: string
  reviews: string[]
  longReviews: string[]
  communicationStyles: string[]
}
