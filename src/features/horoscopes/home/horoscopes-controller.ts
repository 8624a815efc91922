import { isSameDay } from 'date-fns'
import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, latest, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { birthDateOf, zodiacOf } from '#data/birth-date.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { type Horoscope, ZodiacSymbol } from '#data/models/horoscopes.ts'
import type { HoroscopeRepository } from '../feed/horoscope-repository.ts'

type HoroscopesEvent =
  /** The customer comes to the tab, or is back on it. */
  | { type: 'load' }
  | { type: 'horoscopeSignClicked'; sign: ZodiacSymbol }
  | { type: 'todayHoroscopeClicked' }
  | { type: 'editBirthdateClicked' }
  | { type: 'addBirthdateClicked' }

interface HoroscopesState {
  /** Null until the device has told whether somebody is signed in. */
  readonly isUserSignedIn: boolean | null
  /** The customer's sign, where their birth date is known. */
  readonly userSymbol: ZodiacSymbol | null
  readonly todayHoroscope: Horoscope | null
  readonly isLoading: boolean
  /** The moment whose day is shown. */
  readonly now: number
}

interface Services {
  readonly horoscopes: HoroscopeRepository
  readonly user: StoredUser
  readonly analytics: Analytics
  readonly clock: Clock
}

/** The tab with the horoscopes. It outlives its page, which opens with what the last visit has left. */
export class HoroscopesController extends ScreenController<HoroscopesEvent, HoroscopesState> {
  constructor({ horoscopes, user, analytics, clock }: Services) {
    super({ isUserSignedIn: null, userSymbol: null, todayHoroscope: null, isLoading: false, now: clock.now() })
    const track = (name: string, properties?: Record<string, string>) =>
      analytics.trackEvent(`Horoscopes - ${name}`, properties)

    this.handle({
      load: latest(async (_, emit) => {
        const customer = await user.getStoredUser().catch(() => null)
        const birthDate = birthDateOf(customer)
        const userSymbol = birthDate && zodiacOf(birthDate)
        const before = this.state
        const now = clock.now()
        const isKnown = before.todayHoroscope && before.userSymbol === userSymbol && isSameDay(before.now, now)
        const todayHoroscope = isKnown ? before.todayHoroscope : null
        const isLoading = !!userSymbol && !isKnown
        emit({ isUserSignedIn: customer !== null, userSymbol, todayHoroscope, isLoading, now })
        if (!isLoading) return
        emit.with({
          todayHoroscope: await horoscopes.fetchTodayHoroscope(userSymbol, new Date(now)),
          isLoading: false,
        })
      }),
      horoscopeSignClicked: ({ sign }) =>
        track('Sign Clicked', { horoscope_sign: ZodiacSymbol.of(sign).label, screen: 'horoscopes' }),
      todayHoroscopeClicked: () => track('Today’s Horoscope Clicked'),
      editBirthdateClicked: () => track('Edit your Birthdate Clicked'),
      addBirthdateClicked: () => track('Add your Birthdate CTA Clicked'),
    })
  }
}

export const horoscopesController = new Token<HoroscopesController>('HoroscopesController')
