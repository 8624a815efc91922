import type { Page, PageStack } from '#core/navigation/index.ts'
import { showLostOffer } from '../lost-offer.ts'

/** Leads to PayPal, where the customer agrees to be charged. Answers whether the account is stored now. */
export async function addPayPalAccount(navigation: PageStack, page: Page): Promise<boolean> {
  const { connectPayPal } = await import('./connect-pay-pal.ts')
  const added = await connectPayPal(navigation, page)
  if (added?.lostOffer) await showLostOffer(navigation, added.lostOffer)
  return !!added
}
