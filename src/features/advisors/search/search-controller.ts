import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, type Emit, latest, OneShot, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { failureOf, reportFault } from '#core/network/index.ts'
import { Debouncer } from '#core/timing/index.ts'
import type { Listing } from '#data/models/listing.ts'
import type { AdvisorResult, SuggestionsResult } from '#data/models/search.ts'
import type { Listings } from '../listings/listings.ts'

type SearchEvent =
  | { type: 'typed'; text: string }
  /** What was typed has rested for a while, or is tried again. */
  | { type: 'searched'; text: string }
  | { type: 'submitted'; text: string }
  | { type: 'cleared' }
  | { type: 'advisorTapped'; listingId: number }
  | { type: 'suggestionTapped'; text: string }

interface SearchAndSuggestionsState {
  readonly isLoading: boolean
  readonly suggestions: readonly SuggestionsResult[]
  readonly advisors: readonly AdvisorResult[]
  /** The text that the results belong to. */
  readonly keyword: string
  /** There are no results for it because they couldn't be loaded. */
  readonly hasFailed: boolean
  readonly navigateToADP: OneShot<Listing> | null
  readonly navigateSuggestion: OneShot<string> | null
  /** The advisor that was tapped couldn't be loaded. */
  readonly advisorError: OneShot<unknown> | null
}

const initial: SearchAndSuggestionsState = {
  isLoading: false,
  suggestions: [],
  advisors: [],
  keyword: '',
  hasFailed: false,
  navigateToADP: null,
  navigateSuggestion: null,
  advisorError: null,
}

/** Fewer letters find half of the marketplace. */
const fewestLetters = 3

/** Suggests advisors and searches while the customer types. Each search page has its own and starts empty. */
export class SearchAndSuggestionsController extends ScreenController<SearchEvent, SearchAndSuggestionsState> {
  constructor(listings: Listings, analytics: Analytics, clock: Clock) {
    super(initial, clock)
    const typing = this.lifetime.own(new Debouncer(1000, clock))
    type Step = (emit: Emit<SearchAndSuggestionsState>) => void | Promise<void>
    /** Whatever the customer does last decides what is shown, so all steps take over from each other. */
    const takeOver = latest((step: Step, emit: Emit<SearchAndSuggestionsState>) => {
      typing.cancel()
      return step(emit)
    })

    this.handle({
      typed: ({ text }) => {
        if (text) typing.run(() => this.add({ type: 'searched', text }))
        else this.add({ type: 'cleared' })
      },

      searched: ({ text }, emit) => {
        if (text.trim().length < fewestLetters) {
          // What was searched for before stays, or still comes. But an advisor who was tapped there doesn't open any more.
          if (this.state.advisors.length === 0) return
          return takeOver((emit) => emit.with({ isLoading: false }), emit)
        }
        return takeOver(async (emit) => {
          emit({ ...initial, isLoading: true })
          try {
            const { suggestions, advisors } = await listings.getSearchSuggestions(text)
            emit({ ...initial, keyword: text, suggestions, advisors })
          } catch (error) {
            emit({ ...initial, keyword: text, hasFailed: true })
            reportFault(error)
          }
        }, emit)
      },

      submitted: ({ text }, emit) => {
        if (text.trim().length < fewestLetters) return
        return takeOver((emit) => {
          const { isLoading, keyword } = this.state
          emit.with({ isLoading: false, keyword: text, navigateSuggestion: new OneShot(text) })
          // Whoever comes back from the advisors finds what goes with the text.
          if (isLoading || keyword !== text) this.add({ type: 'searched', text })
        }, emit)
      },

      cleared: (_, emit) => takeOver((emit) => emit(initial), emit),

      advisorTapped: ({ listingId }, emit) =>
        takeOver(async (emit) => {
          emit.with({ isLoading: true })
          try {
            const navigateToADP = new OneShot(await listings.fetchAdvisor(listingId))
            analytics.trackEvent('Search Result Clicked', { search_type: 'Top Results' })
            emit.with({ isLoading: false, navigateToADP })
          } catch (error) {
            emit.with({ isLoading: false, advisorError: failureOf(error) })
          }
        }, emit),

      suggestionTapped: ({ text }, emit) =>
        takeOver((emit) => {
          analytics.trackEvent('Search Result Clicked', { search_type: 'Suggestions' })
          emit({ ...initial, navigateSuggestion: new OneShot(text) })
          // Whoever comes back finds what goes with it.
          this.add({ type: 'searched', text })
        }, emit),
    })
  }
}

export const searchController = new Token<SearchAndSuggestionsController>('SearchAndSuggestionsController')
