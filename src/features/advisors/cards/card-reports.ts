import { AdvisorStatus } from '#data/models/advisor-status.ts'
import type { Listing } from '#data/models/listing.ts'
import { type FilterParams, type PriceRangeType, Skills, Specialties, Tools } from '#data/models/listing-filters.ts'

/** One card, as its screen shows it. */
export interface ListingCardContext {
  readonly listing: Listing
  /** Its place in the list, from 0. */
  readonly position: number
  /** The row or list that the card belongs to. */
  readonly source?: string | null
  readonly currentPage?: number | null
  /** The topic of the row, 0 for none. */
  readonly categoryId: number
  /** What tells the card from all others that were seen. */
  readonly impressionKey: string
  /** How the list is filtered. Null for a list that could be, but isn't yet. */
  readonly filterParams?: FilterParams | null
}

/** The list that the cards are in. */
export interface ListingPageQuery {
  readonly page: number
  readonly pageSize: number
  readonly source: string
}

/** By which reports know a topic's row of advisors. */
export const topicRowNames: Readonly<Record<number, string>> = {
  635: 'love_&_relationships_carousel',
  588: 'tarot_reader_carousel',
  636: 'life_question_carousel',
  195: 'psychic_readings_carousel',
}

/** The word for an advisor's calls. Whoever is offline may still be reached in another way. */
export function callAvailabilityText({ availability }: Listing): string {
  const { status, action } = availability?.call ?? { status: 'offline', action: null }
  if (status !== 'offline' || action === null) return status
  const otherWays = { arrange: 'arrange', mail: 'sendEmail', appointment: 'requestAppointment' } as const
  return AdvisorStatus.of(otherWays[action]).text
}

const chatAvailabilityText = ({ availability }: Listing): string => availability?.chat.status ?? 'offline'

export const cardProperties = (card: ListingCardContext, list: ListingPageQuery) => ({
  click_id: crypto.randomUUID(),
  advisor_id: card.listing.advisor?.id ?? null,
  availability_busy_status: card.listing.status === 'busy',
  availability_call: callAvailabilityText(card.listing),
  availability_chat: chatAvailabilityText(card.listing),
  current_page: card.currentPage ?? list.page,
  listing_id: card.listing.id,
  listings_per_page: list.pageSize,
  position: card.position + 1,
  screen: list.source,
  source: card.source ?? topicRowNames[card.categoryId] ?? null,
})

const priceLabels: Partial<Record<PriceRangeType, string>> = {
  any: 'any',
  rangeA: 'under $3',
  rangeB: '$3 - $6',
  rangeC: '$6 - $10',
  rangeD: '$10 - $15',
  custom: 'range',
}

export const filterProperties = (filter: FilterParams) => ({
  randomization_type: filter.sortedBy?.randomization ?? 'randomization_type_before_pagination',
  filter_price_type: 'radio',
  filter_price_label: priceLabels[filter.priceRange.type] ?? null,
  filter_min_price: filter.priceRange.min,
  filter_max_price: filter.priceRange.max,
  filter_skillsets: [...filter.skillsSet].map((skill) => Skills.of(skill).report),
  filter_specialties: [...filter.specialtiesSet].map((specialty) => Specialties.of(specialty).report),
  filter_tools: [...filter.toolsSet].map((tool) => Tools.of(tool).report),
  filter_availability: filter.status,
  filter_conversation: filter.filteredBy,
  sort: filter.sortedBy?.impressionTracking?.name ?? null,
  sort_algo: filter.sortedBy?.impressionTracking?.algorithm ?? null,
  filter_offers_only: filter.dealsOnly ? 'yes' : 'no',
})
