import { Token } from '#core/locator/service-locator.ts'
import { type PhoneEntry, savePhoneEntry } from '#data/customer/phone-entry.ts'
import type { Phones } from '#data/customer/phones.ts'

/** The phone that the customer is reached on, for every page that asks for it. */
export class CustomerPhone {
  constructor(private readonly phones: Phones) {}

  fetch = () => this.phones.fetchPrimaryPhone()

  /** Only a first phone, which is given for calls, says what type it is. */
  save = (entry: PhoneEntry, wantsTexts: boolean, { phoneType }: { phoneType?: number } = {}) =>
    savePhoneEntry(this.phones, entry, { phoneType, wantsTexts })
}

export const customerPhone = new Token<CustomerPhone>('CustomerPhone')
