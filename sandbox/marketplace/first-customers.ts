import { day } from '../clock.ts'
import type { Customer } from './customers.ts'

/** The customers there are from the start: one for every road into the app. */
export function firstCustomers(now: number): Partial<Customer>[] {
  const yearAgo = new Date(now - 365 * day).toISOString()
  return [
    {
      registeredAt: yearAgo,
      email: 'customer@example.com',
      username: 'clara',
      firstName: 'Clara',
      lastName: 'Winter',
      name: 'Clara',
      birthDate: '1988-04-12T00:00:00',
      timezone: 'America/New_York',
      firstBilledMinuteDate: yearAgo,
      password: 'correct horse',
      hasAcceptedAgreement: true,
      phones: [{ id: 1, countryCode: '1', number: '2025550101', isPrimary: true }],
      paymentMethods: [
        {
          id: 1,
          chargeAccountType: 0,
          isPrimary: true,
          email: null,
          last4Digits: '4242',
          creditCardType: 'Visa',
          expiredCard: false,
        },
        {
          id: 2,
          chargeAccountType: 1,
          isPrimary: false,
          email: 'customer@example.com',
          last4Digits: null,
          creditCardType: null,
          expiredCard: false,
        },
      ],
      mails: [{ isRead: false }, { isRead: false }, { isRead: true }, { isRead: true }, { isRead: true }],
    },
    { registeredAt: yearAgo, email: 'olivia@example.com', name: 'Olivia', password: 'correct horse' },
    {
      registeredAt: yearAgo,
      name: 'Paul',
      pin: '4321',
      phones: [{ id: 2, countryCode: '1', number: '2025550143', isPrimary: true }],
    },
    {
      registeredAt: yearAgo,
      email: 'gwen@example.com',
      name: 'Gwen',
      pin: '4321',
      phones: [{ id: 3, countryCode: '44', number: '2079460018', isPrimary: true }],
    },
    {
      registeredAt: yearAgo,
      email: 'greta@example.com',
      name: 'Greta',
      provider: 'Google',
      hasAcceptedAgreement: true,
    },
    { registeredAt: yearAgo, email: 'adam@example.com', name: 'Adam', provider: 'Apple', hasAcceptedAgreement: true },
  ]
}
