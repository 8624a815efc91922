import { latest, OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { failureOf, reportFault } from '#core/network/index.ts'
import type { CustomerBalance } from '#data/customer/customer-balance.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { Listing } from '#data/models/listing.ts'
import type { Offer } from '#data/models/offers.ts'
import type { Listings } from '#features/advisors/index.ts'

type FreeMinutesEvent = { type: 'load' } | { type: 'openFreeMinutesAdvisor'; listingId: number }

export interface FreeMinutesState {
  /** Null until they are known. */
  readonly found: {
    /** Of all that follows. */
    readonly totalFreeMinutes: number
    /** Minutes that advisors have given. Only without any do the introductory ones count. */
    readonly fromAdvisors: readonly Offer[]
  } | null
  readonly isLoading: boolean
  readonly hasFailed: boolean
  /** An advisor is being looked up. */
  readonly isOpening: boolean
  readonly listingToNavigateTo: OneShot<Listing> | null
  readonly failure: OneShot<unknown> | null
}

interface Services {
  readonly offers: Pick<Offers, 'fetchActiveAdvisorOffers'>
  readonly balance: Pick<CustomerBalance, 'refresh'>
  readonly listings: Pick<Listings, 'fetchAdvisor'>
}

/** The minutes that the customer can talk for nothing. */
export class FreeMinutesController extends ScreenController<FreeMinutesEvent, FreeMinutesState> {
  constructor({ offers, balance, listings }: Services) {
    super({
      found: null,
      isLoading: true,
      hasFailed: false,
      isOpening: false,
      listingToNavigateTo: null,
      failure: null,
    })
    const find = async () => {
      const fromAdvisors = await offers.fetchActiveAdvisorOffers()
      const totalFreeMinutes = fromAdvisors.length
        ? fromAdvisors.reduce((sum, { freeMinutes }) => sum + (freeMinutes ?? 0), 0)
        : ((await balance.refresh()).offerPromotionMinutes ?? 0)
      return { totalFreeMinutes, fromAdvisors }
    }
    this.handle({
      load: latest(async (_, emit) => {
        emit.with({ isLoading: true })
        try {
          emit.with({ found: await find(), isLoading: false, hasFailed: false })
        } catch (error) {
          emit.with({ isLoading: false, hasFailed: true })
          reportFault(error)
        }
      }),
      openFreeMinutesAdvisor: whenIdle(async ({ listingId }, emit) => {
        emit.with({ isOpening: true })
        try {
          emit.with({ listingToNavigateTo: new OneShot(await listings.fetchAdvisor(listingId)) })
        } catch (error) {
          emit.with({ failure: failureOf(error) })
        } finally {
          emit.with({ isOpening: false })
        }
      }),
    })
  }
}

export const freeMinutesController = new Token<FreeMinutesController>('FreeMinutesController')
