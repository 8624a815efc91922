import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, ApiError, path, RefusedError } from '#core/network/index.ts'
import { CustomerEntries } from '#core/storage/customer-entries.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { optional, text } from '#core/values/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { dialCodes } from '#data/dial-codes.ts'
import { AddPhoneError, AddPhoneRequest, type PhoneNumber, UserPhones } from '#data/models/phones.ts'

/** The marketplace doesn't take a number. */
export class PhoneRefusedError extends RefusedError {
  constructor(readonly reason = 'Invalid Phone Number') {
    super('The phone number was refused.')
  }
}

/** The signed-in customer's phones. */
export class Phones {
  readonly #countryCodes: CustomerEntries<string>

  constructor(
    private readonly api: ApiClient,
    store: SecuredStore,
    private readonly user: StoredUser,
    /** Hears when the primary phone is another one, or gets text messages or none any more. */
    private readonly changed: (getsTexts: boolean) => void,
  ) {
    this.#countryCodes = new CustomerEntries(store, 'phone_number_country_code', text)
  }

  /** All of them; the customer is called on the primary one. */
  async fetchUserPhones(): Promise<readonly PhoneNumber[]> {
    const user = await this.user.getStoredUser()
    if (!user) return []
    const phones = await this.api.get(path`users/${user.id}/phones`, UserPhones)
    return phones?.map(withoutOldPrefix) ?? []
  }

  async fetchPrimaryPhone(): Promise<PhoneNumber | null> {
    return (await this.fetchUserPhones()).find(({ isPrimary }) => isPrimary) ?? null
  }

  /**
   * Makes it the phone that the customer is called on. `isSmsNotificationEnabled` says whether text messages reach it:
   * nothing else switches them off. The country is the one that the customer has chosen for it.
   */
  async savePrimaryPhone(phone: PhoneNumber, country?: string) {
    const id = await this.user.getStoredUserId()
    const query = { ntvCheckEnabled: true }
    // Some dial codes have a blank in them.
    const countryCode = phone.countryCode?.replace(/\D/g, '')
    const request = AddPhoneRequest.write(phone.with({ isPrimary: true, countryCode }))
    try {
      // Read for its own sake: what makes no sense doesn't say that the phone is saved.
      await this.api.post(path`users/${id}/phones`, request, optional(AddPhoneError), { query, isRepeatable: true })
    } catch (error) {
      throw refusalOf(error) ?? error
    }
    this.changed(phone.isSmsNotificationEnabled === true)
    // The phone is saved, whatever the device remembers of it.
    await Promise.allSettled([
      this.user.change(id, (customer) => customer.with({ phoneNumber: phone.number })),
      country && this.savePhoneCountryCode(country),
    ])
  }

  /** The country of the customer's phone, as reports name it: the one chosen, or else what the number says. */
  async countryForAnalytics(): Promise<string> {
    const chosen = await this.readPhoneCountryCode()
    if (chosen) return chosen
    const { countryCode, number } = (await this.fetchPrimaryPhone()) ?? {}
    // It knows the numbers of all countries, so it comes only when it is needed.
    const { countryOfPhone } = await import('../phone-numbers.ts')
    // Many countries share the dial code of the United States.
    const unitedStates = dialCodes.find(({ code }) => code === 'US')!
    return (
      countryOfPhone(`+${countryCode ?? ''}${number ?? ''}`, [unitedStates, ...dialCodes])?.code ?? unitedStates.code
    )
  }

  /** Dial codes don't tell the country of a phone: the United States share theirs with many. */
  async savePhoneCountryCode(code: string) {
    const user = await this.user.getStoredUser()
    if (user) await this.#countryCodes.put(user.id, code)
  }

  async readPhoneCountryCode(): Promise<string | undefined> {
    const user = await this.user.getStoredUser()
    return user ? this.#countryCodes.find(user.id) : undefined
  }
}

/** Mexican numbers may still begin with the "+521" that mobile phones there once had. */
const withoutOldPrefix = (phone: PhoneNumber) =>
  phone.countryCode === '52' && phone.number ? phone.with({ number: phone.number.slice(-10) }) : phone

function refusalOf(error: unknown) {
  const refusal = error instanceof ApiError && error.read(AddPhoneError)
  if (!refusal || (!refusal.errors && refusal.isValid !== false)) return undefined
  return new PhoneRefusedError(refusal.errors?.get('number')?.[0] || undefined)
}

export const phones = new Token<Phones>('Phones')
