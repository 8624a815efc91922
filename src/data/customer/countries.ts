import { type ServiceLocator, Token } from '#core/locator/service-locator.ts'
import { type ApiClient, apiClient, geoIpClient, path } from '#core/network/index.ts'
import { list } from '#core/values/index.ts'
import { dialCodes } from '#data/dial-codes.ts'
import { Country, CountryLookup, type GenericCountry } from '#data/models/countries.ts'

const servedCountries = list(Country)

/** Which countries the marketplace serves, and in which of them this device is. */
export class Countries {
  constructor(
    private readonly api: ApiClient,
    private readonly geoIp: ApiClient,
  ) {}

  fetchCountries(): Promise<readonly Country[]> {
    return this.api.get(path`countries`, servedCountries)
  }

  /** Those from which phone numbers may come, in the marketplace's order; all there are while it can't be asked. */
  async phoneCountries(): Promise<readonly GenericCountry[]> {
    try {
      const served = await this.fetchCountries()
      return served.flatMap(({ code }) => dialCodes.find((country) => country.code === code) ?? [])
    } catch {
      return dialCodes
    }
  }

  async detectCountry(): Promise<string> {
    try {
      const { status, countryCode } = await this.geoIp.get(path`json`, CountryLookup)
      return status === 'success' && countryCode?.length === 2 ? countryCode : 'US'
    } catch {
      return 'US'
    }
  }

  /** The address by which the Internet knows this device; empty where nobody tells it. */
  async detectAddress(): Promise<string> {
    try {
      return (await this.geoIp.get(path`json`, CountryLookup)).query ?? ''
    } catch {
      return ''
    }
  }
}

export const countries = new Token<Countries>('Countries')

/** For whoever needs them: their table is too large for every start of the app. */
export const registerCountries = (services: ServiceLocator) =>
  services.lazySingleton(countries, () => new Countries(services.get(apiClient), services.get(geoIpClient)))
