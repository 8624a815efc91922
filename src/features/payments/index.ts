/**
 * Payments: adding funds, before a conversation and in it, and what they are paid with.
 *
 * The road of a payment: a page (`add-funds/`, `funds-step/`) makes a `Payment` of what is in sight, and gives it to the
 * `Cashier`, who asks the customer whatever it takes: the card's code or address before, another try or another look after.
 * `Funds` charges, one payment at a time. Only a refusal says that nothing was taken, and only an answer that the money has
 * come. After anything else the payment is in doubt: `LastCharge` follows it, and the device remembers it, until the balance
 * has risen by it. `follow-up.ts` looks for it after a start of the app. Nothing else is charged while it may still be on its
 * way, nor later without a look at the balance. The page closes by `closeAfterPayment`, with the word for whoever has opened
 * it.
 */
export { openNewCard } from './cards/open-new-card.ts'
export { funds } from './charging/funds.ts'
export { showFundsFailure } from './charging/funds-failure.tsx'
export { walletForOnce } from './charging/payment.ts'
export { PaymentOptionTile } from './methods/payment-option-tile.tsx'
export { SelectedPaymentMethodRow } from './methods/selected-payment-method-row.tsx'
export { addPayPalAccount } from './pay-pal/add-pay-pal-account.ts'
