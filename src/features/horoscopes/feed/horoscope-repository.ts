import { format } from 'date-fns'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, ApiError, path } from '#core/network/index.ts'
import type { HoroscopeAccount } from '#data/configuration.ts'
import { type Horoscope, HoroscopeResponse, ZodiacSymbol } from '#data/models/horoscopes.ts'
import { dayOf, type HoroscopeDetailPeriod } from './periods.ts'

const feeds: Record<HoroscopeDetailPeriod, string> = {
  today: 'dailyHoroscope.aspx',
  tomorrow: 'dailyHoroscope.aspx',
  weekly: 'weeklyHoroscope.aspx',
  monthly: 'monthlyHoroscope.aspx',
}

/** The horoscopes, which another house writes. Where it has none, or can't be reached, there is null. */
export class HoroscopeRepository {
  constructor(
    private readonly feed: ApiClient,
    private readonly account: HoroscopeAccount,
  ) {}

  fetchTodayHoroscope(sign: ZodiacSymbol, now: Date) {
    return this.fetchHoroscopeForPeriod('today', sign, now)
  }

  async fetchHoroscopeForPeriod(
    period: HoroscopeDetailPeriod,
    sign: ZodiacSymbol,
    now: Date,
  ): Promise<Horoscope | null> {
    const { user, password } = this.account
    const query = {
      user,
      pass: password,
      format: 'json',
      sign: ZodiacSymbol.of(sign).feedNumber,
      ladate: format(dayOf(period, now), 'yyyyMMdd'),
    }
    // A browser asks a foreign server for leave before it sends one.
    const headers = { 'content-type': null }
    try {
      const { item } = await this.feed.get(path`us/hfeeds/${feeds[period]}`, HoroscopeResponse, { query, headers })
      return item[0] ?? null
    } catch (error) {
      if (error instanceof ApiError) return null
      throw error
    }
  }
}

export const horoscopeRepository = new Token<HoroscopeRepository>('HoroscopeRepository')
