import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, ApiError, path } from '#core/network/index.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { map, text } from '#core/values/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { AddPhoneError, AddPhoneRequest, type PhoneNumber, UserPhones } from '#data/models/phones-and-countries.ts'

/** The marketplace doesn't take a number, and may say why. */
export class PhoneRefusedError extends Error {
  constructor(readonly reason?: string) {
    super('The phone number was refused.')
  }
}

const countryCodes = map(text)

/** The signed-in customer's phones. */
export class Phones {
  constructor(
    private readonly api: ApiClient,
    private readonly store: SecuredStore,
    private readonly user: StoredUser,
  ) {}

  /** The phone that the customer is called on, if there is one. */
  async fetchUserPhone(): Promise<PhoneNumber | null> {
    const user = await this.user.getStoredUser()
    if (!user) return null
    const phones = await this.api.get(path`users/${user.id}/phones`, UserPhones)
    const phone = phones?.find(({ isPrimary }) => isPrimary)
    if (!phone) return null
    // Mexican numbers may still begin with the "+521" that mobile phones there once had.
    return phone.countryCode === '52' && phone.number ? phone.with({ number: phone.number.slice(-10) }) : phone
  }

  async addUserPhone(userId: number, phone: PhoneNumber) {
    const query = { ntvCheckEnabled: true }
    try {
      await this.api.post(path`users/${userId}/phones`, AddPhoneRequest.write(phone), null, { query })
    } catch (error) {
      throw refusalOf(error) ?? error
    }
  }

  /** Dial codes don't tell the country of a phone: the United States share theirs with many. */
  async savePhoneCountryCode(code: string) {
    const user = await this.user.getStoredUser()
    if (!user) return
    const codes = await this.store.read('phone_number_country_code', countryCodes)
    await this.store.put('phone_number_country_code', { ...Object.fromEntries(codes ?? []), [user.id]: code })
  }

  async readPhoneCountryCode(): Promise<string | undefined> {
    const user = await this.user.getStoredUser()
    const codes = await this.store.read('phone_number_country_code', countryCodes)
    return user ? codes?.get(String(user.id)) : undefined
  }
}

function refusalOf(error: unknown) {
  const refusal = error instanceof ApiError && error.read(AddPhoneError)
  if (!refusal || (!refusal.errors && refusal.isValid !== false)) return undefined
  return new PhoneRefusedError(refusal.errors?.get('number')?.[0] || undefined)
}

export const phones = new Token<Phones>('Phones')
