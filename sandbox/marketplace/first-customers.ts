import { day } from '../clock.ts'
import type { Customer, PaymentMethod } from './customers.ts'

/** The customers there are from the start: one for every road into the app. */
export function firstCustomers(now: number): Partial<Customer>[] {
  const registeredAt = new Date(now - 365 * day).toISOString()
  return [
    {
      registeredAt,
      email: 'customer@example.com',
      username: 'clara',
      firstName: 'Clara',
      lastName: 'Winter',
      name: 'Clara',
      birthDate: '1988-04-12T00:00:00',
      timezone: 'America/New_York',
      firstBilledMinuteDate: registeredAt,
      password: 'correct horse',
      hasAcceptedAgreement: true,
      phones: [{ id: 1, countryCode: '1', number: '2025550101', isPrimary: true }],
      paymentMethods: [card(1, 'Visa', '4242', { isPrimary: true }), payPal(2, 'customer@example.com')],
      balance: 24.5,
      promoMinutes: 0,
      tierPoints: 1240,
      streakDays: 2,
      lastReadingAt: now,
    },
    { registeredAt, email: 'olivia@example.com', name: 'Olivia', password: 'correct horse' },
    {
      registeredAt,
      name: 'Paul',
      pin: '4321',
      phones: [{ id: 2, countryCode: '1', number: '2025550143', isPrimary: true }],
    },
    {
      registeredAt,
      email: 'gwen@example.com',
      name: 'Gwen',
      pin: '4321',
      phones: [{ id: 3, countryCode: '44', number: '2079460018', isPrimary: true }],
    },
    {
      registeredAt,
      email: 'greta@example.com',
      provider: 'Google',
      hasAcceptedAgreement: true,
      balance: 1.99,
      isInRewards: false,
    },
    {
      registeredAt,
      email: 'adam@example.com',
      name: 'Adam',
      provider: 'Apple',
      hasAcceptedAgreement: true,
      phones: [{ id: 4, countryCode: '44', number: '2079460027', isPrimary: true }],
      paymentMethods: [
        card(3, 'MasterCard', '5454', { isPrimary: true }),
        card(4, 'Visa', '1881', { expiredCard: true }),
      ],
      isApplePayEnabled: true,
      balance: 10,
      mayPayLater: true,
    },
  ]
}

const card = (id: number, creditCardType: string, last4Digits: string, more: Partial<PaymentMethod>) => ({
  id,
  chargeAccountType: 0,
  isPrimary: false,
  email: null,
  last4Digits,
  creditCardType,
  card: {
    nameOnAccount: 'Robin Winter',
    expiration: more.expiredCard ? '0324' : '0831',
    address: {
      addressLine1: '12 Harbour Lane',
      addressLine2: 'Apartment 4',
      city: 'Portland',
      stateCode: 'OR',
      postalCode: '97201',
      countryCode: 'US',
    },
    isRefused: false,
  },
  expiredCard: false,
  ...more,
})

const payPal = (id: number, email: string) => ({
  id,
  chargeAccountType: 1,
  isPrimary: false,
  email,
  last4Digits: null,
  creditCardType: null,
  expiredCard: false,
})
