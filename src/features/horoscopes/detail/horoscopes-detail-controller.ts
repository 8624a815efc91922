import { isSameDay } from 'date-fns'
import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, latest, type Release, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { birthDateOf, zodiacOf } from '#data/birth-date.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { type Horoscope, HoroscopeCategory, ZodiacSymbol } from '#data/models/horoscopes.ts'
import type { HoroscopeRepository } from '../feed/horoscope-repository.ts'
import type { HoroscopeDetailPeriod } from '../feed/periods.ts'

type HoroscopesDetailEvent =
  | { type: 'opened' }
  | { type: 'loadHoroscopeDetail'; period: HoroscopeDetailPeriod; content?: Horoscope | null }
  /** The customer is back: on another day, or after a failure, it is loaded anew. */
  | { type: 'catchUp' }
  | { type: 'horoscopeSignClicked'; sign: ZodiacSymbol }
  | { type: 'moreHoroscopesClicked'; category: HoroscopeCategory }
  | { type: 'personalizedReadingClicked' }

export interface HoroscopesDetailState {
  readonly horoscopeDetailPeriod: HoroscopeDetailPeriod
  readonly isLoadingDetail: boolean
  readonly isUserSymbolSameAsSelected: boolean
  /** Null where there is none, or none could be loaded. */
  readonly horoscopeContent: Horoscope | null
  /** The moment whose day, week and month are meant. */
  readonly now: number
}

interface Services {
  readonly horoscopes: HoroscopeRepository
  readonly user: StoredUser
  readonly analytics: Analytics
  readonly clock: Clock
}

/** In ms. Whoever only passes a period on the way to another one asks for nothing. */
const pause = 500

/** The horoscopes of one sign. */
export class HoroscopesDetailController extends ScreenController<HoroscopesDetailEvent, HoroscopesDetailState> {
  #endPause?: Release

  /** With today's horoscope, where the page before this one has it already. */
  constructor({ horoscopes, user, analytics, clock }: Services, sign: ZodiacSymbol, today?: Horoscope | null) {
    super(
      {
        horoscopeDetailPeriod: 'today',
        isLoadingDetail: true,
        isUserSymbolSameAsSelected: false,
        horoscopeContent: null,
        now: clock.now(),
      },
      clock,
    )
    const track = (name: string, properties?: Record<string, string>) =>
      analytics.trackEvent(`Horoscopes - ${name}`, properties)

    this.handle({
      opened: () => this.add({ type: 'loadHoroscopeDetail', period: 'today', content: today }),
      loadHoroscopeDetail: latest(async ({ period, content }, emit) => {
        this.#endPause?.()
        const now = clock.now()
        emit.with({ horoscopeDetailPeriod: period, isLoadingDetail: !content, horoscopeContent: content ?? null, now })
        const customer = user.getStoredUser().catch(() => null)
        if (!content) {
          await new Promise<void>((resolve) => {
            this.#endPause = this.lifetime.after(pause, resolve)
          })
        }
        const birthDate = birthDateOf(await customer)
        emit.with({ isUserSymbolSameAsSelected: !!birthDate && zodiacOf(birthDate) === sign })
        if (content) return
        const horoscopeContent = await horoscopes.fetchHoroscopeForPeriod(period, sign, new Date(now))
        emit.with({ isLoadingDetail: false, horoscopeContent })
      }),
      catchUp: () => {
        const { horoscopeDetailPeriod: period, isLoadingDetail, horoscopeContent, now } = this.state
        if (isLoadingDetail || (horoscopeContent && isSameDay(now, clock.now()))) return
        this.add({ type: 'loadHoroscopeDetail', period })
      },
      horoscopeSignClicked: ({ sign }) =>
        track('Sign Clicked', { horoscope_sign: ZodiacSymbol.of(sign).label, screen: 'horoscopes_detail' }),
      moreHoroscopesClicked: ({ category }) =>
        track('More Horoscopes Clicked', { category: HoroscopeCategory.of(category).label }),
      personalizedReadingClicked: () => track('Get a Personalized Reading CTA Clicked'),
    })
  }
}

export const horoscopesDetailController = new Token<
  HoroscopesDetailController,
  [sign: ZodiacSymbol, today?: Horoscope | null]
>('HoroscopesDetailController')
