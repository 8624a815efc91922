import type { CallOptions } from '#core/network/index.ts'
import type { Filters } from '#data/models/app-config.ts'
import {
  FilteredBy,
  type FilterParams,
  PriceRangeType,
  Skills,
  Specialties,
  Status,
  Tools,
} from '#data/models/listing-filters.ts'

type Query = NonNullable<CallOptions['query']>

export interface ListingSearch {
  readonly categoryId?: number | null
  /** From 1. */
  readonly pageNumber: number
  readonly limit: number
  readonly filter: FilterParams
  readonly keyword?: string | null
}

/** The customer's filter with what the topic itself stands for: angel readings are a skill, cartomancy is a tool. */
export function withTopicFilters(filter: FilterParams, topic: Filters | null | undefined): FilterParams {
  const skill = Skills.find('id', topic?.skillId)
  const tool = Tools.find('code', topic?.toolId)
  return filter.with({
    skillsSet: skill ? new Set([...filter.skillsSet, skill]) : filter.skillsSet,
    toolsSet: tool ? new Set([...filter.toolsSet, tool]) : filter.toolsSet,
  })
}

const idsOf = (members: Iterable<number>) => [...members].join(', ') || null

export function searchQuery({ categoryId, pageNumber, limit, filter, keyword }: ListingSearch): Query {
  const { filteredBy, status, priceRange, skillsSet, specialtiesSet, toolsSet } = filter
  const { code } = Status.of(status)
  return {
    pageNumber: Math.max(pageNumber, 1),
    limit,
    categoryId,
    listingtype: FilteredBy.of(filteredBy).code,
    callAvailability: filteredBy === 'chat' ? null : code,
    chatAvailability: filteredBy === 'call' ? null : code,
    sortType: filter.sortedBy?.id,
    randomization: 'None',
    skills: idsOf([...skillsSet].map((skill) => Skills.of(skill).id)),
    tools: idsOf([...toolsSet].map((tool) => Tools.of(tool).code)),
    specialties: idsOf([...specialtiesSet].map((specialty) => Specialties.of(specialty).id)),
    maxPrice: priceRange.max,
    minPrice: priceRange.min,
    optedIntoOffer: filter.dealsOnly,
    topRated: true,
    keyword: keyword || null,
  }
}

/** The fixed ranges count with their own bounds, whatever was stored with them. */
function priceBoundsOf({ type, min, max }: FilterParams['priceRange']) {
  if (type !== 'custom') return PriceRangeType.of(type)
  return min !== null && max !== null && min > max ? { min: max, max: min } : { min, max }
}

/** Of the codes for how an advisor can be reached, the first three are those of calls. */
const availabilityCodes = ({ status, filteredBy }: FilterParams) =>
  Status.of(status).statusCodes.filter((code) => filteredBy === 'any' || code < 3 === (filteredBy === 'call'))

export function countQuery(topicId: number, filter: FilterParams): Query {
  const { min, max } = priceBoundsOf(filter.priceRange)
  return {
    term: topicId,
    categories: topicId,
    listingType: FilteredBy.of(filter.filteredBy).query,
    availabilities: availabilityCodes(filter),
    SortType: filter.sortedBy?.id,
    skills: [...filter.skillsSet].map((skill) => Skills.of(skill).id),
    specialties: [...filter.specialtiesSet].map((specialty) => Specialties.of(specialty).id),
    tools: [...filter.toolsSet].map((tool) => Tools.of(tool).code),
    ratingMin: 0,
    ratingMax: 5,
    priceMin: min,
    priceMax: max,
    dealsOnly: filter.dealsOnly,
  }
}
