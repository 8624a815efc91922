import { int, key, list, record, text, withDefault } from '#core/values/index.ts'

export class SuggestionsResult extends record('SuggestionsResult', { suggestion: withDefault(text, '') }) {}

export class AdvisorResult extends record('AdvisorResult', {
  advisorName: withDefault(text, ''),
  advisorId: withDefault(int, 0),
  listingId: withDefault(int, 0),
  listingUrl: withDefault(text, ''),
}) {}

/** What fits the words typed so far: texts to search for, and advisors. */
export class SearchSuggestionsResponse extends record('SearchSuggestionsResponse', {
  keyword: key('query', withDefault(text, '')),
  domainId: withDefault(int, 0),
  suggestions: withDefault(list(SuggestionsResult), []),
  advisors: withDefault(list(AdvisorResult), []),
}) {}
