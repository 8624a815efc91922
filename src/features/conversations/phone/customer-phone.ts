import { Token } from '#core/locator/service-locator.ts'
import type { AccountAttentionController } from '#data/customer/account-attention-controller.ts'
import { PhoneRefusedError, type Phones } from '#data/customer/phones.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { UserAccounts } from '#data/customer/user-accounts.ts'
import { PhoneNumber } from '#data/models/phones-and-countries.ts'
import { type PhoneEntry, takesTexts } from '#ui/fields/phone-entry.ts'

/** The phone that the customer is reached on, for every page that asks for it. */
export class CustomerPhone {
  constructor(
    private readonly phones: Phones,
    private readonly user: StoredUser,
    private readonly accounts: UserAccounts,
    private readonly attention: Pick<AccountAttentionController, 'add'>,
  ) {}

  fetch = () => this.phones.fetchPrimaryPhone()

  /**
   * Saves the number that was typed, and whether the customer wants text messages on it, if they can reach it at all. A
   * refused one comes back with the reason; any other failure is thrown.
   */
  async save(entry: PhoneEntry, wantsTexts: boolean): Promise<PhoneEntry> {
    const { number, dialCode, countryCode } = entry.typed!
    const isUSNumber = takesTexts(entry)
    const phone = new PhoneNumber({
      phoneType: 2,
      isPrimary: true,
      isSmsNotificationEnabled: wantsTexts && isUSNumber,
      isUSNumber,
      number,
      countryCode: dialCode,
    })
    try {
      await this.phones.savePrimaryPhone(phone, countryCode)
    } catch (error) {
      if (!(error instanceof PhoneRefusedError)) throw error
      return { ...entry, refusal: error.reason || 'Invalid Phone Number' }
    }
    this.attention.add({ type: 'refresh' })
    void this.#refreshUser()
    return { ...entry, onFile: phone }
  }

  /** The account names the phone too. The customer needn't wait for that, and the number is saved without it. */
  async #refreshUser() {
    try {
      const id = await this.user.getStoredUserId()
      const account = await this.accounts.refreshCurrentUser(id)
      await this.user.change(id, () => account)
    } catch {
      // The next start brings it.
    }
  }
}

export const customerPhone = new Token<CustomerPhone>('CustomerPhone')
