import { services } from '#core/locator/service-locator.ts'
import type { PageStack } from '#core/navigation/index.ts'
import type { FundsOutcome } from '#data/funds-pages.ts'
import type { PaymentEnd } from './cashier.ts'
import { funds } from './funds.ts'

interface FundsPage {
  pop(outcome?: FundsOutcome): void
}

/**
 * Closes a page that has charged, with the word for whoever opened it. An offer that the page itself has found is shown
 * first; one that it was opened for is the caller's business.
 */
export async function closeAfterPayment(
  navigation: PageStack,
  page: FundsPage,
  { type, payment: { method, offer } }: Exclude<PaymentEnd, { type: 'left' }>,
  isRedeeming: boolean,
) {
  const { balance } = services.get(funds).receipt
  if (offer && type !== 'unknown') {
    if (isRedeeming)
      return page.pop(type === 'paid' ? { type: 'fundsAddedWithOffer', balance } : { type: 'offerNotQualified' })
    const subState = type === 'paid' ? ({ type: 'redeemed', balance } as const) : ({ type: 'notQualified' } as const)
    await navigation.pushNamedRoute('offerDetails', { extra: { offerBanner: offer, subState } })
    if (type === 'notQualified') return page.pop()
  }
  page.pop({ type: 'fundsAdded', method })
}
