import { needed, optional, type RouteTable } from '#core/navigation/index.ts'
import type { ErrorDetails } from '../root/error-details.ts'
import { forCustomers } from './for-customers.tsx'
import { unbuilt } from './unbuilt.ts'

/** The page that wants a customer, by its route's name: signing in leads back to it. */
interface AuthRouteArgs {
  readonly returnRoute: string
}

interface WebPageArgs {
  readonly title: string
  readonly url: string
}

/** The start, signing in, the account, and pages that any part of the app opens. */
export const accountRoutes = {
  splashScreen: { path: '/', load: () => import('#app/splash/splash-screen.tsx') },

  auth: { path: '/auth', extra: optional<AuthRouteArgs>(), result: optional<boolean>(), load: unbuilt },
  signIn: {
    path: '/auth/signIn',
    extra: optional<AuthRouteArgs>(),
    result: optional<boolean>(),
    homeAfterLink: true,
    load: unbuilt,
  },
  forgotPassword: { path: '/auth/signIn/forgotPassword', load: unbuilt },
  phoneSignIn: { path: '/auth/signIn/phoneSignIn', extra: optional<AuthRouteArgs>(), load: unbuilt },
  createPassword: {
    path: '/auth/signIn/phoneSignIn/createPassword',
    extra: needed<{ userId?: number; phoneNumber?: number; authArgs?: AuthRouteArgs }>(),
    load: unbuilt,
  },
  signUp: { path: '/auth/signUp', extra: optional<AuthRouteArgs>(), load: unbuilt },

  account: { path: '/account', hasBar: true, still: true, load: unbuilt },
  updateAccount: {
    path: '/account/updateAccount',
    hasBar: true,
    result: optional<boolean>(),
    homeAfterLink: true,
    load: forCustomers(unbuilt),
  },
  settings: { path: '/settings', still: true, load: forCustomers(unbuilt) },
  smsNotificationSettings: {
    path: '/smsNotificationSettings',
    still: true,
    homeAfterLink: true,
    load: forCustomers(unbuilt),
  },
  resetPassword: { path: '/resetPassword', still: true, load: forCustomers(unbuilt) },
  helpAndFeedback: { path: '/helpAndFeedback', homeAfterLink: true, load: unbuilt },

  webView: { path: '/webView', extra: needed<WebPageArgs>(), load: unbuilt },
  webViewParent: { path: '/webViewParent', extra: needed<WebPageArgs>(), load: unbuilt },
  vixoErrorPage: {
    path: '/vixoErrorPage',
    extra: needed<ErrorDetails>(),
    load: () => import('../root/error-details-screen.tsx'),
  },
  error: { path: '/error', extra: needed<() => void>(), load: unbuilt },
} as const satisfies RouteTable
