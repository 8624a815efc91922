import type { CallOptions } from '#core/network/index.ts'
import type { Filters } from '#data/models/app-config.ts'
import {
  AdvisorCountModel,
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

export function countModel(topicId: number, filter: FilterParams) {
  const { min, max } = priceBoundsOf(filter.priceRange)
  return new AdvisorCountModel({
    topicId,
    sort: filter.sortedBy,
    conversation: filter.filteredBy,
    status: filter.status,
    priceMin: min,
    priceMax: max,
    skills: [...filter.skillsSet],
    specialties: [...filter.specialtiesSet],
    tools: [...filter.toolsSet],
    dealsOnly: filter.dealsOnly,
  })
}

/** Of the codes for how an advisor can be reached, the first three are those of calls. */
const availabilityCodes = ({ status, conversation }: AdvisorCountModel) =>
  Status.of(status).statusCodes.filter((code) => conversation === 'any' || code < 3 === (conversation === 'call'))

export const countQuery = (model: AdvisorCountModel): Query => ({
  term: model.topicId,
  categories: model.topicId,
  listingType: FilteredBy.of(model.conversation).query,
  availabilities: availabilityCodes(model),
  SortType: model.sort?.id,
  skills: model.skills.map((skill) => Skills.of(skill).id),
  specialties: model.specialties.map((specialty) => Specialties.of(specialty).id),
  tools: model.tools.map((tool) => Tools.of(tool).code),
  ratingMin: 0,
  ratingMax: 5,
  priceMin: model.priceMin,
  priceMax: model.priceMax,
  dealsOnly: model.dealsOnly,
})
