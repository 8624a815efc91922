import type { Page, PageStack } from '#core/navigation/index.ts'

/** Leads to PayPal, where the customer agrees to be charged. Answers whether the account is stored now. */
export async function addPayPalAccount(_navigation: PageStack, _page: Page): Promise<boolean> {
  return false
}
