import type { Analytics } from '#core/analytics/index.ts'
import {
  type Clock,
  type Emit,
  latest,
  type OneShot,
  ScreenController,
  signal,
  whenIdle,
} from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import { pause } from '#core/timing/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { Filters } from '#data/models/app-config.ts'
import {
  FilteredBy,
  FilterParams,
  type ListingSort,
  PriceRange,
  PriceRangeType,
  Skills,
  Specialties,
  Status,
  Tools,
} from '#data/models/listing-filters.ts'
import { withTopicFilters } from '../listings/listing-queries.ts'
import type { Listings } from '../listings/listings.ts'
import type { StoredFilters } from '../listings/stored-filters.ts'
import { appliedFilters, reportedSpecialty } from './filter-reports.ts'

export type FilterSection = 'skills' | 'specialties' | 'tools'

/** What the customer has typed into the fields of a price range, in dollars. */
export interface TypedRange {
  readonly min: string
  readonly max: string
}

export type FilterSortEvent =
  | { type: 'opened' }
  | { type: 'load' }
  | { type: 'count' }
  | { type: 'sortChosen'; sort: ListingSort }
  | { type: 'conversationChosen'; conversation: FilteredBy }
  | { type: 'statusChosen'; status: Status }
  | { type: 'priceChosen'; price: PriceRangeType }
  | { type: 'priceTyped'; bound: keyof TypedRange; text: string }
  | { type: 'skillToggled'; skill: Skills }
  | { type: 'specialtyToggled'; specialty: Specialties }
  | { type: 'toolToggled'; tool: Tools }
  | { type: 'offersToggled' }
  | { type: 'sectionToggled'; section: FilterSection; isExpanded: boolean }
  | { type: 'cleared' }
  | { type: 'applied' }
  | { type: 'closed' }

interface FilterSortState {
  readonly status: 'loading' | 'failed' | 'ready'
  readonly sorts: readonly ListingSort[]
  /** Everything that is chosen by now. It counts for the list when the customer asks for the advisors. */
  readonly filter: FilterParams
  readonly range: TypedRange
  /** Null while nobody knows it. */
  readonly advisorsCount: number | null
  readonly isCounting: boolean
  /** Nobody is signed in, or the customer hasn't paid for a minute yet. */
  readonly isNewcomer: boolean
  /** The customer may choose those who take part in offers: newcomers, and whoever has come for them and sees no others. */
  readonly canChooseOffers: boolean
  readonly navigateBack: OneShot<true> | null
}

interface Services {
  readonly filters: StoredFilters
  readonly listings: Listings
  readonly user: StoredUser
  readonly analytics: Analytics
  /** What newcomers find in the fields of a price range. */
  readonly defaultRange: PriceRange
  readonly clock: Clock
}

const pauseBeforeCounting = 500

/** Sorts and filters the advisors of a topic, and tells beforehand how many will be left. */
export class FilterSortController extends ScreenController<FilterSortEvent, FilterSortState> {
  readonly #services: Services

  constructor(services: Services, topicId: number, topicFilters: Filters | null) {
    super(
      {
        status: 'loading',
        sorts: [],
        filter: new FilterParams(),
        range: { min: '', max: '' },
        advisorsCount: null,
        isCounting: false,
        isNewcomer: false,
        canChooseOffers: false,
        navigateBack: null,
      },
      services.clock,
    )
    this.#services = services
    const { analytics, filters, listings } = services
    const reportChange = (properties: Record<string, string>) =>
      analytics.trackEvent('Listing Filters Changed', properties)

    this.handle({
      opened: () => {
        analytics.trackEvent('Filters Modal Viewed')
        this.add({ type: 'load' })
      },

      load: async (_, emit) => {
        emit.with({ status: 'loading' })
        try {
          await this.#load(emit)
          this.add({ type: 'count' })
        } catch (error) {
          emit.with({ status: 'failed' })
          reportFault(error)
        }
      },

      count: latest(async (_, emit) => {
        emit.with({ isCounting: true })
        await pause(pauseBeforeCounting, this.lifetime)
        const { filter } = this.state
        const count = await listings.countListings(topicId, withTopicFilters(filter, topicFilters))
        emit.with({ isCounting: false, advisorsCount: filter === this.state.filter ? count : null })
      }),

      sortChosen: ({ sort }, emit) => {
        reportChange({ sort_label: sort.displayName })
        this.#choose(emit, { sortedBy: sort })
      },
      conversationChosen: ({ conversation }, emit) => {
        reportChange({ filter_conversation: FilteredBy.of(conversation).label })
        this.#choose(emit, { filteredBy: conversation })
      },
      statusChosen: ({ status }, emit) => {
        reportChange({ filter_status: Status.of(status).label })
        this.#choose(emit, { status })
      },

      priceChosen: ({ price }, emit) => {
        if (price === 'custom') {
          // It is counted once the customer has typed: until then nobody knows how many are left.
          if (this.state.filter.priceRange.type !== 'custom') this.#choosePriceRange(emit, this.state.range)
          return
        }
        emit.with({ range: this.#freshRange() })
        this.#choose(emit, { priceRange: new PriceRange({ type: price, ...PriceRangeType.of(price) }) })
      },
      priceTyped: ({ bound, text }, emit) => {
        const notSet = '(not set)'
        reportChange({ filter_min_price: notSet, filter_max_price: notSet, [`filter_${bound}_price`]: text })
        this.#choosePriceRange(emit, { ...this.state.range, [bound]: text })
        this.add({ type: 'count' })
      },

      skillToggled: ({ skill }, emit) => {
        reportChange({ filter_skills: Skills.of(skill).label })
        this.#choose(emit, { skillsSet: toggle(Skills, this.state.filter.skillsSet, skill) })
      },
      specialtyToggled: ({ specialty }, emit) => {
        reportChange({ filter_specialties: reportedSpecialty(specialty) })
        this.#choose(emit, { specialtiesSet: toggle(Specialties, this.state.filter.specialtiesSet, specialty) })
      },
      toolToggled: ({ tool }, emit) => {
        reportChange({ filter_tools: Tools.of(tool).label })
        this.#choose(emit, { toolsSet: toggle(Tools, this.state.filter.toolsSet, tool) })
      },
      offersToggled: (_, emit) => this.#choose(emit, { dealsOnly: !this.state.filter.dealsOnly }),

      sectionToggled: ({ section, isExpanded }) => {
        const action = isExpanded ? 'collapsed' : 'expanded'
        analytics.trackEvent('Filter & Sort - Show More Or Less Filters Toggled', { action, type: section })
      },

      cleared: (_, emit) => {
        analytics.trackEvent('Filter & Sort - Clear Filters CTA Clicked')
        const { sorts, filter } = this.state
        emit.with({ filter: new FilterParams({ sortedBy: sorts[0], dealsOnly: filter.dealsOnly }) })
        this.add({ type: 'count' })
      },

      applied: whenIdle(async (_, emit) => {
        const { filter, range } = this.state
        analytics.trackEvent('Filter & Sort - Show Advisors Clicked')
        const applied = appliedFilters(filter, range, services.defaultRange)
        analytics.trackEvent('Filter & Sort - Filters and Sorts Applied', applied)
        analytics.trackEvent('Listing Filters Applied', {
          ...applied,
          status: filter.status === 'any' ? 'all' : 'available',
          offers: filter.dealsOnly ? 'Only Show Advisors With Offers' : null,
        })
        await filters.storeFilterParams(filter)
        emit.with({ navigateBack: signal() })
      }),

      closed: () => analytics.trackEvent('Filter & Sort - Filter Modal Closed'),
    })
  }

  async #load(emit: Emit<FilterSortState>) {
    const { filters, user } = this.#services
    const sorts = await filters.fetchListingSorts()
    const stored = await filters.loadFilterParams()
    const isNewcomer = !(await user.getStoredUser())?.firstBilledMinuteDate

    // The marketplace may have given up the order that was chosen last time.
    const sortedBy = sorts.find(({ id }) => id === stored.sortedBy?.id) ?? sorts[0] ?? null
    const { type, min, max } = stored.priceRange
    const textOf = (bound: number | null) => (type === 'custom' ? String(bound ?? '') : '')
    emit.with({
      status: 'ready',
      sorts,
      filter: stored.with({ sortedBy }),
      range: { min: textOf(min), max: textOf(max) },
      isNewcomer,
      canChooseOffers: isNewcomer || !!stored.dealsOnly,
    })
  }

  #choose(emit: Emit<FilterSortState>, changes: Parameters<FilterParams['with']>[0]) {
    emit.with({ filter: this.state.filter.with(changes) })
    this.add({ type: 'count' })
  }

  /** The bounds in order, whichever of them was typed into which field. */
  #choosePriceRange(emit: Emit<FilterSortState>, range: TypedRange) {
    const [min, max] = [amountOf(range.min), amountOf(range.max)]
    const isCrossed = min !== null && max !== null && min > max
    const priceRange = new PriceRange({ type: 'custom', ...(isCrossed ? { min: max, max: min } : { min, max }) })
    emit.with({ range, filter: this.state.filter.with({ priceRange }), advisorsCount: null })
  }

  #freshRange(): TypedRange {
    return this.state.isNewcomer
      ? { min: '0', max: String(this.#services.defaultRange.max ?? '') }
      : { min: '', max: '' }
  }
}

/** Nothing and zero are no bounds. */
const amountOf = (text: string) => Number.parseFloat(text.replace('$', '')) || null

/** The chosen ones stay in the order of the list, in which they are told everywhere. */
const toggle = <Member extends string>(
  { members }: { readonly members: readonly Member[] },
  chosen: ReadonlySet<Member>,
  toggled: Member,
): ReadonlySet<Member> => new Set(members.filter((member) => chosen.has(member) !== (member === toggled)))

export const filterSortController = new Token<FilterSortController, [topicId: number, topicFilters: Filters | null]>(
  'FilterSortController',
)
