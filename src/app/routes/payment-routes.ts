import { needed, optional, type RouteTable } from '#core/navigation/index.ts'
import { forCustomers } from './for-customers.tsx'
import { unbuilt } from './unbuilt.ts'

/** Adding funds, from the account and around a conversation, and what they are paid with. */
export const paymentRoutes = {
  addFunds: {
    path: '/account/addFunds',
    // A link brings none.
    extra: optional<object>(),
    load: forCustomers(unbuilt),
  },
  paymentMethod: {
    path: '/account/addFunds/paymentMethod',
    extra: optional<object | string>(),
    homeAfterLink: true,
    load: forCustomers(unbuilt),
  },
  addUpdateCard: {
    path: '/account/addFunds/paymentMethod/addUpdateCard',
    extra: optional<number>(),
    result: optional<boolean>(),
    load: forCustomers(unbuilt),
  },
  addUpdateCardWeb: {
    path: '/account/addFunds/paymentMethod/addUpdateCardWeb',
    result: optional<boolean>(),
    load: forCustomers(unbuilt),
  },
  addPayPalAccount: {
    path: '/account/addFunds/paymentMethod/addPayPalAccount',
    extra: needed<{ url: string; returnUrl: string; cancelUrl: string }>(),
    result: optional<string>(),
    load: unbuilt,
  },
  editPayPalAccount: {
    path: '/account/addFunds/paymentMethod/editPayPalAccount',
    extra: needed<object>(),
    load: unbuilt,
  },
  avsCard: {
    path: '/account/addFunds/avsCard',
    extra: optional<{ keyCardId?: number }>(),
    result: optional<string>(),
    load: forCustomers(unbuilt),
  },
  midChatFunds: { path: '/midChatFunds', extra: optional<() => number | null>(), load: forCustomers(unbuilt) },
  preConversationFunds: {
    path: '/preConversationFunds',
    extra: needed<{ payload: object }>(),
    load: unbuilt,
  },
} as const satisfies RouteTable
