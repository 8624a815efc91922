import { expect, test } from 'vitest'
import { SearchSuggestionsResponse } from './search.ts'
import { testRoundTrips } from './test-round-trip.ts'

testRoundTrips({
  suggestions: [
    SearchSuggestionsResponse,
    {
      query: 'ta',
      domainId: 1,
      suggestions: [{ suggestion: 'Tarot' }],
      advisors: [{ advisorName: 'Tara Moon', advisorId: 70, listingId: 7, listingUrl: '/advisors/7' }],
    },
  ],
})

test('nothing found may be left out', () => {
  const found = SearchSuggestionsResponse.fromJson({ suggestions: null, advisors: [{}] })
  expect(found.toJson()).toEqual({
    query: '',
    domainId: 0,
    suggestions: [],
    advisors: [{ advisorName: '', advisorId: 0, listingId: 0, listingUrl: '' }],
  })
})
