/** Payments: adding funds, before a conversation and in it, and what they are paid with. */
export { openNewCard } from './cards/open-new-card.ts'
export { funds } from './charging/funds.ts'
export { showFundsFailure } from './charging/funds-failure.tsx'
export { walletForOnce } from './charging/payment.ts'
export { PaymentOptionTile } from './methods/payment-option-tile.tsx'
export { SelectedPaymentMethodRow } from './methods/selected-payment-method-row.tsx'
export { addPayPalAccount } from './pay-pal/add-pay-pal-account.ts'
