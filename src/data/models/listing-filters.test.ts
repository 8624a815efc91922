import { expect, test } from 'vitest'
import { FilterParams, ListingCount, ListingSort, PriceRange, Tools } from './listing-filters.ts'
import { testRoundTrips } from './test-round-trip.ts'

const sort = {
  id: 1,
  defaultSort: true,
  displayName: 'Featured',
  sortType: 'FeaturedListings',
  randomization: 'None',
  localizationKey: null,
  impressionTracking: { name: 'featured', algorithm: null },
  eventKey: null,
}

testRoundTrips({
  'an order of listings': [ListingSort, sort],
  'a filter': [
    FilterParams,
    {
      sortedBy: sort,
      filteredBy: 'chat',
      status: 'any',
      priceRange: { type: 'custom', min: 2, max: 7.5 },
      skillsSet: ['empath', 'medium'],
      specialtiesSet: [],
      toolsSet: ['tarot'],
      dealsOnly: null,
    },
  ],
  'a count': [ListingCount, { count: 12 }],
})

test('a filter without a choice asks for whoever is available, at any price', () => {
  const untouched = new FilterParams()
  expect(untouched.equals(FilterParams.fromJson({}))).toBe(true)
  expect(String(untouched)).toBe(
    'FilterParams(sortedBy: null, filteredBy: FilteredBy.any, status: Status.available, ' +
      'priceRange: PriceRange(type: PriceRangeType.any, min: null, max: null), skillsSet: {}, specialtiesSet: {}, toolsSet: {}, dealsOnly: null)',
  )
})

test('chosen twice counts once; a choice that nobody knows is refused', () => {
  expect(FilterParams.fromJson({ skillsSet: ['empath', 'empath'] }).skillsSet.size).toBe(1)
  expect(() => FilterParams.fromJson({ toolsSet: ['tarot', 'tea leaves'] })).toThrow(
    'FilterParams.toolsSet[1]: `tea leaves` is not one of the supported values: tarot, reiki',
  )
  expect(() => PriceRange.fromJson({ min: 2 })).toThrow('PriceRange.type: A value must be provided.')
  expect(Tools.find('code', 4)).toBe('noTools')
})
