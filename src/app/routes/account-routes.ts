import { needed, optional, type RouteTable } from '#core/navigation/index.ts'
import type { ErrorDetails } from '../root/error-details.ts'
import { forCustomers } from './for-customers.tsx'

/** What signing in is opened with. */
interface AuthRouteArgs {
  /** The page that wants a customer, by its route's name. Without one, whoever gives up goes home. */
  readonly returnRoute?: string
  /** What the customer has typed already. */
  readonly email?: string
}

interface WebPageArgs {
  readonly title: string
  readonly url: string
}

/** The start, signing in, the account, and pages that any part of the app opens. */
export const accountRoutes = {
  splashScreen: { path: '/', load: () => import('#app/splash/splash-screen.tsx') },

  auth: {
    path: '/auth',
    extra: optional<AuthRouteArgs>(),
    result: optional<boolean>(),
    load: () => import('#features/account/gate/sign-in-gate-screen.tsx'),
  },
  signIn: {
    path: '/auth/signIn',
    extra: optional<AuthRouteArgs>(),
    result: optional<boolean>(),
    homeAfterLink: true,
    load: () => import('#features/account/sign-in/sign-in-screen.tsx'),
  },
  forgotPassword: {
    path: '/auth/signIn/forgotPassword',
    extra: optional<{ email: string }>(),
    /** The account needs no password: the customer wants to sign in with this provider. */
    result: optional<'Google' | 'Apple'>(),
    load: () => import('#features/account/forgot-password/forgot-password-screen.tsx'),
  },
  phoneSignIn: {
    path: '/auth/signIn/phoneSignIn',
    extra: optional<AuthRouteArgs>(),
    load: () => import('#features/account/phone-sign-in/phone-sign-in-screen.tsx'),
  },
  createPassword: {
    path: '/auth/signIn/phoneSignIn/createPassword',
    /** Comes from signing in by phone only. */
    extra: optional<{ userId: number; phoneNumber: string }>(),
    load: () => import('#features/account/create-password/create-password-screen.tsx'),
  },
  signUp: {
    path: '/auth/signUp',
    extra: optional<AuthRouteArgs>(),
    load: () => import('#features/account/registration/create-account-screen.tsx'),
  },

  account: {
    path: '/account',
    hasBar: true,
    still: true,
    load: forCustomers(() => import('#features/account/menu/account-screen.tsx')),
  },
  updateAccount: {
    path: '/account/updateAccount',
    hasBar: true,
    result: optional<boolean>(),
    homeAfterLink: true,
    load: forCustomers(() => import('#features/account/personal-info/personal-info-screen.tsx')),
  },
  settings: {
    path: '/settings',
    still: true,
    load: forCustomers(() => import('#features/account/settings/settings-screen.tsx')),
  },
  smsNotificationSettings: {
    path: '/smsNotificationSettings',
    still: true,
    homeAfterLink: true,
    load: forCustomers(() => import('#features/account/sms-settings/sms-notification-settings-screen.tsx')),
  },
  resetPassword: {
    path: '/resetPassword',
    still: true,
    load: forCustomers(() => import('#features/account/forgot-password/reset-password-screen.tsx')),
  },
  helpAndFeedback: {
    path: '/helpAndFeedback',
    homeAfterLink: true,
    load: () => import('#features/account/help/help-and-feedback-screen.tsx'),
  },

  webView: {
    path: '/webView',
    extra: needed<WebPageArgs>(),
    load: () => import('#app/web/web-page-screen.tsx'),
  },
  webViewParent: {
    path: '/webViewParent',
    extra: needed<WebPageArgs>(),
    load: () => import('#app/web/web-page-screen.tsx'),
  },
  vixoErrorPage: {
    path: '/vixoErrorPage',
    extra: needed<ErrorDetails>(),
    load: () => import('../root/error-details-screen.tsx'),
  },
  error: { path: '/error', load: () => import('#features/chat/outcome/chat-error-screen.tsx') },
} as const satisfies RouteTable
