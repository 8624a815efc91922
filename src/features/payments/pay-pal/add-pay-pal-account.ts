import type { Page, PageStack } from '#core/navigation/index.ts'
import { showNoInternetDialog } from '#ui/dialogs/index.ts'
import { showLostOffer } from '../lost-offer.ts'

/** Leads to PayPal, where the customer agrees to be charged. Answers whether the account is stored now. */
export async function addPayPalAccount(navigation: PageStack, page: Page): Promise<boolean> {
  const payPal = await import('./connect-pay-pal.ts').catch(() => null)
  if (!payPal) {
    void showNoInternetDialog(page)
    return false
  }
  const added = await payPal.connectPayPal(navigation, page)
  if (added?.lostOffer) await showLostOffer(navigation, added.lostOffer)
  return !!added
}
