import { services } from '#core/locator/service-locator.ts'
import type { Page, PageStack } from '#core/navigation/index.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import { CreditCardType, creditCardTypeNamed } from '#data/models/cards.ts'
import type { Balance } from '#data/models/funds.ts'
import type { PaymentMethod } from '#data/models/payment-methods.ts'
import {
  type DialogOwner,
  hideMessageDialog,
  type Message,
  showFailure,
  showMessageDialog,
  wholeApp,
} from '#ui/dialogs/index.ts'
import { dollars } from '#ui/money/dollars.ts'
import { askForSecurityCode } from '../cards/card-confirm-sheet.tsx'
import type { PaymentQuestions } from './cashier.ts'
import { funds } from './funds.ts'

/**
 * With the balance where it has just been looked at: customers know what they had. It goes as soon as the money has come, or
 * who reads it then would pay again.
 */
function showDoubt(owner: DialogOwner, balance?: Balance | null, buttons: Partial<Message> = {}) {
  const title = 'Payment Not Confirmed Yet'
  const now = balance?.monetary == null ? '' : ` It is ${dollars(balance.monetary)} now.`
  const message = `Your payment may have gone through. Please check your balance before you pay again.${now}`
  const release = services.get(customerBalance).listen(() => {
    if (!services.get(funds).inDoubt) hideMessageDialog(owner, title)
  })
  return showMessageDialog(owner, { title, message, isBlocking: true, ...buttons }).finally(release)
}

/** For customers who aren't on the page that has charged any more. */
export const tellOfDoubt = (balance?: Balance | null) => showDoubt(wholeApp, balance)

/** Asks over a page. How it offers another try differs from page to page. */
export const paymentQuestions = (
  navigation: PageStack,
  page: Page,
  tryAgain: PaymentQuestions['tryAgain'],
): PaymentQuestions => ({
  tryAgain,

  async correctAddress(card) {
    const choice = await showMessageDialog(page, {
      title: 'Update Billing Address',
      message: `Please update your billing address for ${nameOf(card)}`,
      confirmText: 'Update',
      secondText: 'Cancel',
    })
    if (choice !== 'confirm') return
    return navigation.pushNamedRoute('avsCard', { extra: { keyCardId: card.id } })
  },

  enterSecurityCode: (card) => askForSecurityCode(page, card),

  lookAgain: async (balance) =>
    (await showDoubt(page, balance, { confirmText: 'Check Again', secondText: 'Close' })) === 'confirm',

  tellFailure: (error) => void showFailure(page, error),
})

const nameOf = ({ creditCardType, last4Digits }: PaymentMethod) =>
  `${CreditCardType.of(creditCardTypeNamed(creditCardType)).label || 'card'} **** ${last4Digits ?? ''}`
