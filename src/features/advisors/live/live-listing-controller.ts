import { ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import { AdvisorListings, type Listing } from '#data/models/listing.ts'
import { AdvisorRows } from '../listings/advisor-rows.ts'
import type { Listings } from '../listings/listings.ts'

interface LiveListingState {
  /** Null until it has been loaded. */
  readonly listing: Listing | null
  /** There is nothing to show because it couldn't be loaded. */
  readonly hasFailed: boolean
}

type Services = ConstructorParameters<typeof AdvisorRows>[0] & { readonly listings: Listings }

type LiveListingEvent =
  | { type: 'opened' }
  /** Loads it anew: the customer tries again, or is back. */
  | { type: 'load' }
  | { type: 'changed' }
  /** Nobody sees it for a while. The next load ends that. */
  | { type: 'stop' }

/** One advisor, loaded unless the page has them already, and whether they can be reached now. */
export class LiveListingController extends ScreenController<LiveListingEvent, LiveListingState> {
  constructor(services: Services, listing: Listing | number) {
    const known = typeof listing === 'number' ? null : listing
    super({ listing: known, hasFailed: false })
    const id = known?.id ?? (listing as number)
    const load = () => this.add({ type: 'load' })
    const rows = this.lifetime.own(
      new AdvisorRows(services, {
        fetchPage: async () => {
          return new AdvisorListings({ listings: [await services.listings.fetchListing(id)], totalCount: 1 })
        },
        onChange: () => this.add({ type: 'changed' }),
        onMissed: load,
        hasOffers: () => false,
        known: known ? [known] : [],
      }),
    )
    this.handle({
      opened: () => {
        if (!known) load()
      },
      load: async (_, emit) => {
        rows.resume()
        emit.with({ hasFailed: false })
        try {
          if (await rows.reload()) emit({ listing: rows.listings[0] ?? null, hasFailed: false })
        } catch (error) {
          emit.with({ hasFailed: !this.state.listing })
          reportFault(error)
        }
      },
      changed: (_, emit) => emit.with({ listing: rows.listings[0] ?? null }),
      stop: () => rows.pause(),
    })
  }
}

export const liveListingController = new Token<LiveListingController, [listing: Listing | number]>(
  'LiveListingController',
)
