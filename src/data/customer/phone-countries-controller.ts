import { ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { Countries } from '#data/customer/countries.ts'
import type { GenericCountry } from '#data/models/countries.ts'

interface PhoneCountriesState {
  readonly countries?: readonly GenericCountry[]
  /** Where the device seems to be. */
  readonly homeCountry?: string
}

/** Finds out from which countries phone numbers may come, and which one is probable. */
export class PhoneCountriesController extends ScreenController<{ type: 'opened' }, PhoneCountriesState> {
  constructor(countries: Countries) {
    super({})
    this.handle({
      opened: async (_, emit) => {
        await Promise.all([
          countries.detectCountry().then((homeCountry) => emit.with({ homeCountry })),
          countries.phoneCountries().then((countries) => emit.with({ countries })),
        ])
      },
    })
  }
}

export const phoneCountriesController = new Token<PhoneCountriesController>('PhoneCountriesController')
