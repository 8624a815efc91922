import { vi } from 'vitest'
import { conversions } from '#core/analytics/index.ts'
import { appLogger } from '#core/logger/app-logger.ts'
import { AccountAttentionController, accountAttentionController } from '#data/customer/account-attention-controller.ts'
import { paymentMethods } from '#data/customer/payment-methods.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { PaymentMethod, type PaymentType } from '#data/models/payment-methods.ts'
import { type DeepLinkRouter, deepLinkRouter } from '#features/links/index.ts'
import { registerPayments } from './register.ts'

/** A marketplace with a customer who is signed in, all that payments need, and the phone's stand-ins. */
export async function payingMarketplace(email = 'customer@example.com') {
  const market = customerMarketplace()
  const { services } = market
  vi.stubGlobal('fetch', market.fetch)
  services.lazySingleton(appLogger, () => ({ info: () => {}, error: () => {} }))
  services.lazySingleton(conversions, () => ({
    logAnalyticsEvent: (name) => void market.events.push([name]),
    logAttributionEvent: () => {},
  }))
  services.lazySingleton(accountAttentionController, () => {
    return new AccountAttentionController(market.api, services.get(storedUser), services.get(paymentMethods))
  })
  const links = { holds: 0 }
  const hold = () => {
    links.holds++
    return () => void links.holds--
  }
  services.lazySingleton(deepLinkRouter, () => ({ hold }) as unknown as DeepLinkRouter)
  services.load(registerPayments)
  await market.signIn(email)
  return Object.assign(market, { links })
}
export type PayingMarketplace = Awaited<ReturnType<typeof payingMarketplace>>

export const paymentMethod = (id: number, chargeAccountType: PaymentType = 'cc') =>
  new PaymentMethod({ id, chargeAccountType, isPrimary: true })

/** What the marketplace has booked: the amounts of the payments that came in. */
export const paymentsIn = ({ control }: PayingMarketplace) =>
  control.reports
    .filter(({ service, name }) => service === 'ledger' && name.includes(' adds $'))
    .map(({ name }) => Number(name.split('$')[1]))
