import type { Clock } from '#core/controller/index.ts'
import { reportFault } from '#core/network/index.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { AdvisorListings, Listing } from '#data/models/listing.ts'
import { AdvisorRows, type AvailabilityChannelManager, type Favorites } from '#features/advisors/index.ts'
import { NextTry } from './next-try.ts'

export interface RowServices {
  readonly favorites: Favorites
  readonly offers: Offers
  readonly channels: AvailabilityChannelManager
  readonly clock: Clock
}

/** What a row shows. */
export interface AdvisorsInRow {
  /** Null until they are known. */
  readonly listings: readonly Listing[] | null
  /** They couldn't be loaded. Those that were there before would still be shown. */
  readonly hasFailed: boolean
  /** An offer that counts with many advisors. */
  readonly offerTitle: string
}

interface Source {
  fetch(limit: number): Promise<AdvisorListings>
  onChange(): void
  hasOffers?(): boolean
}

/** As many advisors stand in a row. */
export const rowLength = 5

/**
 * Some advisors side by side. They stay until newer ones have come. Once `resume` was called they are followed, and those
 * that couldn't be loaded are asked for again.
 */
export class HomeRow {
  readonly #rows: AdvisorRows
  readonly #onChange: () => void
  #isKnown = false
  #hasFailed = false
  #isPaused = true
  readonly #nextTry: NextTry

  constructor(services: RowServices, { fetch, onChange, hasOffers }: Source) {
    this.#nextTry = new NextTry(services.clock, () => void this.load())
    this.#onChange = onChange
    this.#rows = new AdvisorRows(services, {
      fetchPage: (_, limit) => fetch(limit),
      onChange,
      onMissed: () => void this.load(),
      hasOffers,
      pageSize: rowLength,
    })
    this.#rows.pause()
  }

  get content(): AdvisorsInRow {
    const { listings, offerTitle } = this.#rows
    return { listings: this.#isKnown ? listings : null, hasFailed: this.#hasFailed, offerTitle }
  }

  /** Answers whether there are newer advisors: a load fails, or gives way to a newer one. */
  async load(): Promise<boolean> {
    try {
      if (!(await this.#rows.reload())) return false
      this.#isKnown = true
      this.#hasFailed = false
      this.#nextTry.forget()
      return true
    } catch (error) {
      this.#hasFailed = !this.#isKnown
      if (this.#hasFailed && !this.#isPaused) this.#nextTry.plan()
      reportFault(error)
      return false
    } finally {
      this.#onChange()
    }
  }

  /** Customers see that somebody is at it. */
  retry() {
    this.#hasFailed = false
    this.#onChange()
    return this.load()
  }

  pause() {
    this.#isPaused = true
    this.#nextTry.forget()
    this.#rows.pause()
  }

  resume() {
    this.#isPaused = false
    if (this.#hasFailed) this.#nextTry.plan()
    this.#rows.resume()
  }

  close() {
    this.pause()
    this.#rows.close()
  }
}
