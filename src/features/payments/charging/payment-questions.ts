import type { Page, PageStack } from '#core/navigation/index.ts'
import { CreditCardType, creditCardTypeNamed } from '#data/models/cards.ts'
import type { PaymentMethod } from '#data/models/payment-methods.ts'
import { showFailure, showMessageDialog, wholeApp } from '#ui/dialogs/index.ts'
import { askForSecurityCode } from '../cards/card-confirm-sheet.tsx'
import type { PaymentQuestions } from './cashier.ts'

const notConfirmed = {
  title: 'Payment Not Confirmed Yet',
  message: 'Your payment may have gone through. Please check your balance before you pay again.',
  isBlocking: true,
}

/** For customers whose page closes before anybody knows more. */
export const tellOfDoubt = () => showMessageDialog(wholeApp, notConfirmed)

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

  async lookAgain() {
    const choice = await showMessageDialog(page, { ...notConfirmed, confirmText: 'Check Again', secondText: 'Close' })
    return choice === 'confirm'
  },

  tellFailure: (error) => void showFailure(page, error),
})

const nameOf = ({ creditCardType, last4Digits }: PaymentMethod) =>
  `${CreditCardType.of(creditCardTypeNamed(creditCardType)).label || 'card'} **** ${last4Digits ?? ''}`
