import type { Clock } from '../clock.ts'
import { firstCustomers } from './first-customers.ts'

export type Provider = 'Google' | 'Apple'

/** A customer as the marketplace keeps one. What leaves the house is written by `userOf` and the routes beside it. */
export interface Customer {
  id: number
  email: string | null
  username: string | null
  firstName: string | null
  lastName: string | null
  name: string | null
  birthDate: string | null
  timezone: string | null
  phoneType: string | null
  phoneNumber: string | null
  sendVixoEmail: boolean
  isApplePayEnabled: boolean
  registeredAt: string
  firstBilledMinuteDate: string | null
  /** Those who come through a provider or by phone have none. */
  password: string | null
  pin: string | null
  provider: Provider | null
  hasAcceptedAgreement: boolean
  phones: Phone[]
  paymentMethods: PaymentMethod[]
  mails: { isRead: boolean }[]
  wrongTries: number
  lockedUntil: number
}

export interface Phone {
  id: number
  /** Digits only: the country's dial code, and the rest. */
  countryCode: string
  number: string
  isPrimary: boolean
}

export interface PaymentMethod {
  id: number
  chargeAccountType: number
  isPrimary: boolean
  email: string | null
  last4Digits: string | null
  creditCardType: string | null
  expiredCard: boolean
}

/** Everybody who has an account. */
export class Customers {
  readonly all: Customer[] = []

  constructor(private readonly clock: Clock) {
    for (const customer of firstCustomers(clock.now())) this.add(customer)
  }

  add(known: Partial<Customer>): Customer {
    const customer: Customer = {
      ...blank,
      id: 1001 + this.all.length,
      registeredAt: new Date(this.clock.now()).toISOString(),
      phones: [],
      paymentMethods: [],
      mails: [],
      ...known,
    }
    this.all.push(customer)
    return customer
  }

  withEmail(email: string): Customer | undefined {
    return this.all.find((customer) => customer.email?.toLowerCase() === email.toLowerCase())
  }
}

const blank = {
  email: null,
  username: null,
  firstName: null,
  lastName: null,
  name: null,
  birthDate: null,
  timezone: null,
  phoneType: null,
  phoneNumber: null,
  sendVixoEmail: true,
  isApplePayEnabled: false,
  firstBilledMinuteDate: null,
  password: null,
  pin: null,
  provider: null,
  hasAcceptedAgreement: false,
  wrongTries: 0,
  lockedUntil: 0,
}
