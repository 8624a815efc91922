import type { PageStack } from '#core/navigation/index.ts'
import type { FundsOutcome } from '#data/funds-pages.ts'
import { showLostOffer } from '../lost-offer.ts'
import type { PaymentEnd } from './cashier.ts'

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
  end: Exclude<PaymentEnd, { type: 'left' }>,
  isRedeeming: boolean,
) {
  const { method, offer } = end.payment
  if (offer && end.type === 'notQualified') {
    if (isRedeeming) return page.pop({ type: 'offerNotQualified' })
    await showLostOffer(navigation, offer)
    return page.pop()
  }
  if (offer && end.type === 'paid') {
    const { balance } = end
    if (isRedeeming) return page.pop({ type: 'fundsAddedWithOffer', balance })
    const subState = { type: 'redeemed', balance } as const
    await navigation.pushNamedRoute('offerDetails', { extra: { offerBanner: offer, subState } })
  }
  page.pop({ type: 'fundsAdded', method })
}
