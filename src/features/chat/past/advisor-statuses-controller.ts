import { type Emit, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { isRefusal } from '#core/network/index.ts'
import type { RTAdvisorAvailability } from '#data/models/advisor-availability.ts'
import type { StatusAvailability } from '#data/models/advisor-status.ts'
import type { Listing } from '#data/models/listing.ts'
import { type AvailabilityChannelManager, applyListingAvailability, type Listings } from '#features/advisors/index.ts'

/** By listing: whether the advisors that were in sight can be chatted with. */
type AdvisorStatuses = ReadonlyMap<number, StatusAvailability>

type Event =
  | { type: 'seen'; listingId: number }
  | { type: 'changed'; change: RTAdvisorAvailability }
  /** Some may have come or gone unheard. */
  | { type: 'missed' }

/** Loads an advisor once their row comes into sight, and follows them all together. */
export class AdvisorStatusesController extends ScreenController<Event, AdvisorStatuses> {
  /** Null where none was found, nothing until that is known. */
  readonly #seen = new Map<number, Listing | null | undefined>()

  constructor(listings: Listings, channels: AvailabilityChannelManager) {
    super(new Map())
    const watcher = this.lifetime.own(
      channels.createWatcher(
        (change) => this.add({ type: 'changed', change }),
        () => this.add({ type: 'missed' }),
      ),
    )
    const load = async (id: number, emit: Emit<AdvisorStatuses>) => {
      const found = await listings.fetchListing(id).catch((error) => {
        // One who is no longer there counts as offline, but a lost answer changes nothing about what is known.
        return (!isRefusal(error) && this.#seen.get(id)) || null
      })
      this.#seen.set(id, found)
      watcher.watchListingsAvailability(this.#listings)
      this.#tell(emit)
    }
    this.handle({
      seen: async ({ listingId }, emit) => {
        // Whoever wasn't found is looked for anew: it may have been the network.
        if (this.#seen.has(listingId) && this.#seen.get(listingId) !== null) return
        this.#seen.set(listingId, undefined)
        await load(listingId, emit)
      },
      changed: ({ change }, emit) => {
        for (const listing of applyListingAvailability(this.#listings, change)) this.#seen.set(listing.id, listing)
        this.#tell(emit)
      },
      missed: async (_, emit) => {
        await Promise.all([...this.#seen.keys()].map((id) => load(id, emit)))
      },
    })
  }

  get #listings() {
    return [...this.#seen.values()].filter((listing) => !!listing)
  }

  #tell(emit: Emit<AdvisorStatuses>) {
    const known = [...this.#seen].filter(([, listing]) => listing !== undefined)
    emit(new Map(known.map(([id, listing]) => [id, listing?.availability?.chat.status ?? 'offline'])))
  }
}

export const advisorStatusesController = new Token<AdvisorStatusesController>('AdvisorStatusesController')
