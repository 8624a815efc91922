import type { Advisor } from '../advisors/advisor.ts'
import type { Clock } from '../clock.ts'
import { firstCustomers } from './first-customers.ts'
import type { Answer, HeldOffer, Mail, Notification, Payment, PlaceInLine, PointsEntry, Session } from './records.ts'

export type Provider = 'Google' | 'Apple'

/**
 * A customer with all that belongs to them; no part keeps any of it elsewhere. Everybody may read it, and what changes
 * several things at once is booked by the `Ledger`. What leaves the house is written by `userOf` and the routes.
 */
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
  wrongTries: number
  lockedUntil: number

  /** Since when the customer likes whom. */
  favorites: Map<Advisor, number>
  /** Dollars. */
  balance: number
  /** Free minutes with any advisor who takes part in offers. */
  promoMinutes: number
  payments: Payment[]
  /** Also the one that is going on. */
  sessions: Session[]
  requests: PlaceInLine[]
  offers: HeldOffer[]
  /** May talk first and pay afterwards. */
  mayPayLater: boolean
  /** Whether the next payment needs a corrected address, or the card's security code. */
  isAvsReqd: boolean
  isCvnReqd: boolean

  isInRewards: boolean
  points: PointsEntry[]
  /** Those that lead to a tier. */
  tierPoints: number
  /** Into the present tier. */
  movedUpAt: number | null

  /** The days in a row with a reading, and when the last one was. */
  streakDays: number
  lastReadingAt: number | null

  mails: Mail[]
  notifications: Notification[]
  /** Given last, in the questionnaire for the best match. */
  answers: Answer[]
  keepsTranscripts: boolean
}

interface Phone {
  id: number
  /** Digits only: the country's dial code, and the rest. */
  countryCode: string
  number: string
  isPrimary: boolean
  /** As the app sent it: what kind of phone it is. */
  phoneType?: number
  /** Text messages are on for it. */
  getsTexts?: boolean
}

export interface PaymentMethod {
  id: number
  chargeAccountType: number
  isPrimary: boolean
  email: string | null
  last4Digits: string | null
  creditCardType: string | null
  /** What else is known of a card. */
  card?: Card
  expiredCard: boolean
}

export interface Card {
  nameOnAccount: string
  /** Month and year, such as "0829". */
  expiration: string
  address: {
    addressLine1: string | null
    addressLine2: string | null
    city: string | null
    stateCode: string | null
    postalCode: string | null
    countryCode: string | null
  }
  /** Its bank refuses every payment. */
  isRefused: boolean
}

/** As the page `/sandbox` names a customer. */
export const nameOf = ({ email, name, id }: Customer) => email ?? name ?? `Customer ${id}`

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
      favorites: new Map(),
      paymentMethods: [],
      payments: [],
      sessions: [],
      requests: [],
      offers: [],
      points: [],
      mails: [],
      notifications: [],
      answers: [],
      ...known,
    }
    this.all.push(customer)
    return customer
  }

  withEmail(email: string): Customer | undefined {
    return this.all.find((customer) => customer.email?.toLowerCase() === email.toLowerCase())
  }
}

export const newcomersMinutes = 3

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
  balance: 0,
  promoMinutes: newcomersMinutes,
  mayPayLater: false,
  isAvsReqd: false,
  isCvnReqd: false,
  isInRewards: true,
  tierPoints: 0,
  movedUpAt: null,
  streakDays: 0,
  lastReadingAt: null,
  keepsTranscripts: true,
}
