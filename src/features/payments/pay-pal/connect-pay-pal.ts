import { services } from '#core/locator/service-locator.ts'
import type { Page, PageStack } from '#core/navigation/index.ts'
import { ApiError } from '#core/network/index.ts'
import type { OfferBanner } from '#data/models/offers.ts'
import { type DialogOwner, showErrorDialog, showFailure, wholeApp } from '#ui/dialogs/index.ts'
import { registerPayments } from '../register.ts'
import { PayPalRefusedError, payPalAccounts } from './pay-pal-accounts.ts'

services.load(registerPayments)

/**
 * Leads to PayPal, where the customer agrees to be charged, and stores the account. Answers with the offer that is lost by
 * it, or null, and with nothing where there is no account, or nobody on the page any more.
 */
export async function connectPayPal(
  navigation: PageStack,
  page: Page,
): Promise<{ lostOffer: OfferBanner | null } | undefined> {
  const accounts = services.get(payPalAccounts)
  let owner: DialogOwner = page
  try {
    const checkout = await accounts.openCheckout()
    // The customer may have gone on meanwhile.
    if (!page.isOpen) return
    const token = await navigation.pushNamedRoute('addPayPalAccount', { extra: checkout })
    if (!token) return
    // Whoever has agreed hears what becomes of it, also where they have left the page by then.
    owner = wholeApp
    const lostOffer = await accounts.save(token)
    // Whoever has gone on may be in a chat by now, which no page about an offer may cover.
    return page.isOpen ? { lostOffer } : undefined
  } catch (error) {
    if (error instanceof PayPalRefusedError) void showErrorDialog(owner, error.message)
    else if (error instanceof ApiError) void showFailure(owner, error)
    else throw error
  }
}
