import {
  type FilterParams,
  type PriceRange,
  type PriceRangeType,
  Skills,
  Specialties,
  Tools,
} from '#data/models/listing-filters.ts'
import type { TypedRange } from './filter-sort-controller.ts'

/** Reports know two specialties by names that were misspelt once. */
const misspelt: Partial<Record<Specialties, string>> = {
  breakupsAndDivorce: 'Breakups and Divroce',
  lostPeopleAndPets: 'Lost People & Pet',
}
export const reportedSpecialty = (specialty: Specialties) => misspelt[specialty] ?? Specialties.of(specialty).label

type PriceReport = readonly [label: string, min: string | null, max: string | null]

const priceReports: Readonly<Record<Exclude<PriceRangeType, 'custom' | 'customDefault'>, PriceReport>> = {
  any: ['any', '1.99', '99.99'],
  rangeA: ['under $3', '1.99', '3'],
  rangeB: ['$3 - $6', '3', '6'],
  rangeC: ['$6 - $10', '6', '10'],
  rangeD: ['$10 - $15', '10', '15'],
}

function priceReport(type: PriceRangeType, typed: TypedRange, defaultRange: PriceRange): PriceReport {
  if (type === 'custom') return ['range', typed.min || null, typed.max || null]
  if (type === 'customDefault') return ['range', String(defaultRange.min), String(defaultRange.max)]
  return priceReports[type]
}

/** The filters that the customer has settled on, in the words of reports. */
export function appliedFilters(filter: FilterParams, typed: TypedRange, defaultRange: PriceRange) {
  const [label, min, max] = priceReport(filter.priceRange.type, typed, defaultRange)
  return {
    ...(filter.sortedBy && { sort_label: filter.sortedBy.displayName }),
    filter_price_type: 'radio',
    filter_conversation: filter.filteredBy === 'any' ? 'all' : filter.filteredBy,
    filter_availability: filter.status === 'any' ? 'all' : 'available',
    filter_price_label: label,
    filter_price_min: min,
    filter_price_max: max,
    filter_skills: [...filter.skillsSet].map((skill) => Skills.of(skill).report),
    filter_specialties: [...filter.specialtiesSet].map((specialty) => Specialties.of(specialty).report),
    filter_tools: [...filter.toolsSet].map((tool) => Tools.of(tool).report),
  }
}
