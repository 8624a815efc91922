import { needed, optional, type RouteTable } from '#core/navigation/index.ts'
import type {
  AddFundsExtra,
  FundsOutcome,
  FundsStepArgs,
  MidChatFundsArgs,
  MidChatFundsResult,
  PaymentMethodArgs,
} from '#data/funds-pages.ts'
import type { PaymentMethod } from '#data/models/payment-methods.ts'
import type { Checkout } from '#ui/web/addresses.ts'
import { forCustomers } from './for-customers.tsx'

/** Adding funds, from the account and around a conversation, and what they are paid with. */
export const paymentRoutes = {
  addFunds: {
    path: '/account/addFunds',
    // A link brings none.
    extra: optional<AddFundsExtra>(),
    result: optional<FundsOutcome>(),
    load: forCustomers(() => import('#features/payments/add-funds/add-funds-screen.tsx')),
  },
  paymentMethod: {
    path: '/account/addFunds/paymentMethod',
    extra: optional<PaymentMethodArgs>(),
    result: optional<PaymentMethod | 'offerNotQualified'>(),
    homeAfterLink: true,
    load: forCustomers(() => import('#features/payments/methods/payment-methods-screen.tsx')),
  },
  addUpdateCard: {
    path: '/account/addFunds/paymentMethod/addUpdateCard',
    extra: optional<number>(),
    result: optional<boolean>(),
    load: forCustomers(() => import('#features/payments/cards/card-screen.tsx')),
  },
  addUpdateCardWeb: {
    path: '/account/addFunds/paymentMethod/addUpdateCardWeb',
    extra: optional<number>(),
    result: optional<boolean>(),
    load: forCustomers(() => import('#features/payments/cards/card-web-screen.tsx')),
  },
  addPayPalAccount: {
    path: '/account/addFunds/paymentMethod/addPayPalAccount',
    extra: needed<Checkout>(),
    result: optional<string>(),
    load: () => import('#features/payments/pay-pal/pay-pal-page-screen.tsx'),
  },
  editPayPalAccount: {
    path: '/account/addFunds/paymentMethod/editPayPalAccount',
    extra: needed<PaymentMethod>(),
    load: () => import('#features/payments/pay-pal/edit-pay-pal-screen.tsx'),
  },
  avsCard: {
    path: '/account/addFunds/avsCard',
    extra: optional<{ keyCardId?: number }>(),
    result: optional<string>(),
    load: forCustomers(() => import('#features/payments/cards/avs-card-screen.tsx')),
  },
  midChatFunds: {
    path: '/midChatFunds',
    extra: needed<MidChatFundsArgs>(),
    /** Nothing counts as the close button. */
    result: optional<MidChatFundsResult>(),
    load: forCustomers(() => import('#features/payments/funds-step/recharge-screen.tsx')),
  },
  preConversationFunds: {
    path: '/preConversationFunds',
    extra: needed<{ payload: FundsStepArgs }>(),
    result: optional<FundsOutcome>(),
    load: () => import('#features/payments/funds-step/conversation-funds-screen.tsx'),
  },
} as const satisfies RouteTable
