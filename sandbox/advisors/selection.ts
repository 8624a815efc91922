import { agreed } from '../settings.ts'
import type { Advisor } from './advisor.ts'
import type { Attendance } from './attendance.ts'
import { generalTopicId, isListedUnder, topics } from './topics.ts'
import { skills, specialties, tools } from './vocabulary.ts'

/** What a customer asks the listings for, however the request words it. */
export interface Wish {
  topicId: number
  keyword: string
  /** Anything of these will do. */
  services: readonly ('call' | 'chat')[]
  isForNow: boolean
  isWithOffers: boolean
  /** Dollars a minute. */
  minPrice?: number
  maxPrice?: number
  /** Any of each kind will do; a kind without an entry doesn't matter. */
  skills: readonly number[]
  specialties: readonly number[]
  tools: readonly number[]
}

export const modestWish: Wish = {
  topicId: generalTopicId,
  keyword: '',
  services: ['call', 'chat'],
  isForNow: false,
  isWithOffers: false,
  skills: [],
  specialties: [],
  tools: [],
}

/** The advisors that fit, in no particular order. */
export function select(advisors: readonly Advisor[], attendance: Attendance, wish: Wish): Advisor[] {
  const topic = topics.find(({ id }) => id === wish.topicId)
  if (!topic) return []
  return advisors.filter((advisor) => {
    const price = advisor.pricePerMinute
    const availability = attendance.availabilityOf(advisor)
    return (
      isListedUnder(topic, advisor) &&
      wish.services.some((service) => service === 'call' || advisor.isChatEnabled) &&
      (!wish.isForNow || wish.services.some((service) => availability[service].status === 'available')) &&
      (!wish.isWithOffers || advisor.optedIntoOffers) &&
      (wish.minPrice === undefined || (price !== null && price >= wish.minPrice)) &&
      (wish.maxPrice === undefined || (price !== null && price <= wish.maxPrice)) &&
      hasAny(advisor.skills, wish.skills) &&
      hasAny(advisor.specialties, wish.specialties) &&
      hasAny(advisor.tools, wish.tools) &&
      (!wish.keyword || answers(wordingOf(advisor), wish.keyword))
    )
  })
}

const hasAny = (known: readonly number[], wished: readonly number[]) =>
  wished.length === 0 || wished.some((id) => known.includes(id))

const wordsOf = (text: string) => text.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? []

/** Whether every word that somebody typed begins a word of the text. */
export function answers(text: string, typed: string): boolean {
  const known = wordsOf(text)
  return wordsOf(typed).every((word) => known.some((other) => other.startsWith(word)))
}

/** All that a search can find an advisor by. */
function wordingOf(advisor: Advisor): string {
  const labels = [
    ...advisor.skills.map((id) => skills.get(id)),
    ...advisor.specialties.map((id) => specialties.get(id)),
    ...advisor.tools.map((id) => tools.get(id)),
  ]
  return [advisor.name, advisor.title, advisor.topic.name, ...advisor.languages, ...labels].join(' ')
}

type Order = (a: Advisor, b: Advisor) => number

const featured: Order = (a, b) => b.rank - a.rank

const orders: Record<string, Order> = {
  FeaturedListings: featured,
  HighestRated: (a, b) => b.rating - a.rating,
  MostReviews: (a, b) => b.reviewCount - a.reviewCount,
  PriceLowToHigh: (a, b) => (a.pricePerMinute ?? Infinity) - (b.pricePerMinute ?? Infinity),
  PriceHighToLow: (a, b) => (b.pricePerMinute ?? 0) - (a.pricePerMinute ?? 0),
  NewAdvisors: (a, b) => b.joinedAt.localeCompare(a.joinedAt),
}

/** In the order of a sort option; featured ones first where the option leaves it open or isn't given. */
export function sort(advisors: readonly Advisor[], sortId: number): Advisor[] {
  const option = agreed.sortOptions.find(({ id }) => id === sortId)
  const order = orders[option?.sortType ?? 'FeaturedListings']!
  return advisors.toSorted((a, b) => order(a, b) || featured(a, b))
}
