/*
 * Turns an advisor into the two shapes the app reads: a flat card for lists and a fuller profile
 * wrapped in `data`. Both end with the same shared block, which depends on the customer behind the
 * request: favorite, last contact, free minutes and availability. Picture and video addresses are
 * built from the request's own URL, so they point at the host the customer used.
 */
import { firstMinutesOf, isFavorite, lastContact } from './acquaintances.ts'
import type { Advisor } from './advisor.ts'
import type { Advisors } from './advisors.ts'
import { highlightOf } from './reviews.ts'
import { skills, specialties, tools } from './vocabulary.ts'

/** A listing as it stands in lists, as the customer behind the request sees it. */
export function cardOf(advisors: Advisors, request: Request, advisor: Advisor) {
  const { topic, pricePerMinute, rating } = advisor
  // The price appears as a number and as text: 4.5 becomes `$4.50/min`, while an advisor without a
  // price gets null in both places instead of a text made from null.
  return {
    id: advisor.listingId,
    name: advisor.name,
    title: advisor.title,
    description: advisor.approach,
    salespitch: advisor.salespitch,
    tags: advisor.tags,
    pricePerMinute,
    serviceRate: pricePerMinute === null ? null : `$${pricePerMinute.toFixed(2)}/min`,
    serviceRateAmount: pricePerMinute,
    averageRating: rating,
    starRating: rating,
    lifetimeTransactionCount: advisor.readings,
    listingDetailsUrl: `/psychics/${topic.id}/${advisor.listingId}`,
    bestMatchQuestion: advisor.questions[0]?.question,
    ...shared(advisors, request, advisor),
  }
}

/** Everything an advisor tells about themselves. */
export function profileOf(advisors: Advisors, request: Request, advisor: Advisor) {
  // Read once from the world's clock, so that the reviews and the schedule agree on what "now" is.
  const now = advisors.world.clock.now()
  return {
    data: {
      listingId: advisor.listingId,
      title: advisor.title,
      salespitch: advisor.salespitch,
      approach: advisor.approach,
      background: advisor.background,
      specialties: advisor.specialties.map((id) => specialties.get(id)),
      skills: advisor.skills.map((id) => skills.get(id)),
      tools: advisor.tools.map((id) => tools.get(id)),
      languages: advisor.languages,
      communicationStyles: advisor.communicationStyles,
      tags: advisor.tags,
      strengths: advisor.strengths,
      highlightedReviews: highlightOf(advisor, now),
      discoveryQuestions: advisor.questions,
      showWeeklySchedule: advisor.hours.length > 0,
      schedule: scheduleOf(advisor, now),
      readingsCount: advisor.readings,
      pricePerMinute: advisor.pricePerMinute,
      starRating: advisor.rating,
      ...shared(advisors, request, advisor),
    },
  }
}

/** Where the advisor's picture is, as seen from the one who asks. */
export const portraitOf = ({ face, listingId }: Advisor, request: Request) =>
  face && new URL(`/sandbox/pictures/advisors/${listingId}.webp`, request.url).href

/**
 * The part that cards and profiles have in common. Both spread it last, so a key added here
 * replaces one of the same name in either form.
 */
function shared({ world, attendance }: Advisors, request: Request, advisor: Advisor) {
  const customer = world.customerOf(request)
  const contact = lastContact(customer, advisor)
  const freeMinutes = firstMinutesOf(customer, advisor)
  // The leading slash makes the path replace the request's own path, while protocol and host stay.
  const addressOf = (path: string) => new URL(`/sandbox/${path}`, request.url).href
  return {
    isChatEnabled: advisor.isChatEnabled,
    isFavorite: isFavorite(customer, advisor),
    isPingEnabled: true,
    reviewCount: advisor.reviewCount,
    profilePictureUrl: portraitOf(advisor, request),
    backgroundPictureUrl: advisor.background && addressOf(`pictures/homes/${advisor.listingId}.svg`),
    approachPictureUrl: advisor.approach && addressOf(`pictures/workplaces/${advisor.listingId}.svg`),
    introVideo: advisor.video && addressOf(`videos/${advisor.video}`),
    categoryId: advisor.topic.id,
    categoryName: advisor.topic.name,
    parentCategoryName: advisor.topic.parentName,
    lastContactedDate: contact === undefined ? null : new Date(contact).toISOString(),
    extension: String(advisor.listingId),
    offer:
      freeMinutes > 0
        ? {
            shortDescription: `First ${freeMinutes} mins free`,
            longDescription: `Your first ${freeMinutes} minutes with ${advisor.name} are free.`,
            rewardType: 5,
            pitchType: 1,
          }
        : null,
    advisor: {
      id: advisor.id,
      name: advisor.name,
      isNew: advisor.isNew,
      optedIntoOffers: advisor.optedIntoOffers,
      dateOfJoin: advisor.joinedAt,
    },
    availability: attendance.availabilityOf(advisor),
  }
}

/** The coming seven days, as calendar days without a time zone. */
function scheduleOf({ hours }: Advisor, now: number) {
  // An empty week means that the advisor publishes no hours; the profile then also says
  // `showWeeklySchedule: false`.
  if (hours.length === 0) return []
  return Array.from({ length: 7 }, (_, index) => {
    // A new date for each step, as `setDate` changes it in place. Days past the end of a month
    // roll over: January 30 plus 3 becomes February 2.
    const date = new Date(now)
    date.setDate(date.getDate() + index)
    const digits = (number: number) => String(number).padStart(2, '0')
    // Built from local parts, because `toISOString` would convert to UTC and could name the
    // neighbouring day. `getMonth` counts from 0, hence the 1. The weekday picks the slots, and
    // `09:00` becomes `09:00:00`.
    return {
      day: `${date.getFullYear()}-${digits(date.getMonth() + 1)}-${digits(date.getDate())}T00:00:00`,
      availableTime: hours[date.getDay()]!.map(([from, to]) => ({ startTime: `${from}:00`, endTime: `${to}:00` })),
    }
  })
}
