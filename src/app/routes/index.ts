import type { RouteTable } from '#core/navigation/index.ts'
import { accountRoutes } from './account-routes.ts'
import { conversationRoutes } from './conversation-routes.ts'
import { discoveryRoutes } from './discovery-routes.ts'
import { messageRoutes } from './message-routes.ts'
import { paymentRoutes } from './payment-routes.ts'

/** Every page of the app. Links, pushes and reloads come by these paths, so they stay. */
export const routes = {
  ...accountRoutes,
  ...discoveryRoutes,
  ...conversationRoutes,
  ...paymentRoutes,
  ...messageRoutes,
} as const satisfies RouteTable

declare module '#core/navigation/routes.ts' {
  interface App {
    routes: typeof routes
  }
}
