/*
 * Makes up an advisor's reviews on request from shared texts and names instead of storing them.
 * `reviewsOf` derives each review from its index alone, so that pages can be asked for in any
 * order, and `highlightOf` picks one long review with dice of its own.
 */
import { day } from '../clock.ts'
import { Dice } from '../dice.ts'
import type { Advisor } from './advisor.ts'
import { manner, reviewers } from './content/manner.ts'
import { spanish, spanishManner } from './content/spanish.ts'
import { withName } from './content/with-name.ts'

/** An advisor's reviews, newest first. A text that begins with stars is worth that many, any other one five. */
export function reviewsOf(advisor: Advisor, now: number, from: number, count: number) {
  const dice = new Dice(advisor.name)
  const { prose } = advisor.topic
  const texts = dice.shuffle([...prose.reviews, ...(prose === spanish ? [] : manner.reviews)])
  const customers = dice.shuffle(reviewers)
  // Joined 100 days ago with 9 reviews makes 10 days between them: the newest is 6 days old, the
  // oldest 86. The added 1 also avoids a division by zero.
  const daysBetween = (now - Date.parse(advisor.joinedAt)) / day / (advisor.reviewCount + 1)

  return Array.from({ length: Math.max(Math.min(count, advisor.reviewCount - from), 0) }, (_, place) => {
    const index = from + place
    // A text has to be a single line: `.` stops at a line break, so the match would be null and
    // the destructuring would throw.
    const [, stars, text] = /^(★*) ?(.*)$/.exec(texts[index % texts.length]!)!
    // Ids fall with age: listing 7 with 12 reviews runs from 70012 down to 70001.
    return {
      topic: advisor.topic.name,
      feedbackDate: new Date(now - (index + 0.6) * daysBetween * day).toISOString(),
      ratedByUserName: customers[index % customers.length]!,
      rating: stars!.length || 5,
      comment: withName(text!, advisor),
      type: index % 3 === 1 ? 'Chat' : 'TwoPartyCall',
      activityId: advisor.listingId * 10_000 + advisor.reviewCount - index,
      consumerAccountStatus: 1,
    }
  })
}

/** The long one that an advisor shows above the others. */
export function highlightOf(advisor: Advisor, now: number) {
  if (advisor.reviewCount < 40) return []
  const dice = new Dice(`${advisor.name}'s best`)
  const { longReviews } = advisor.topic.prose === spanish ? spanishManner : manner
  return [
    {
      date: new Date(now - dice.between(5, 200) * day).toISOString(),
      customerName: dice.pick(reviewers),
      conversationType: dice.pick(['TwoPartyCall', 'Chat']),
      rating: 5,
      comment: withName(dice.pick(longReviews), advisor),
    },
  ]
}
