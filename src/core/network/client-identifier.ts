import type { SecuredStore } from '#core/storage/index.ts'
import { ApiError } from './api-errors.ts'
import type { Interceptor } from './interceptor.ts'

export const identifierHeader = 'x-qrzapi-id'

/**
 * The marketplace knows an app by the identifier that it hands out with its replies. A sign-in brings a new one, and so
 * does the first call ever. The store's queue sees to it that the next call carries it.
 */
export function carryingIdentifier(store: SecuredStore): Interceptor {
  let lastSignIn = 0
  return {
    async onRequest({ headers }) {
      const identifier = await store.read('token').catch(() => null)
      if (identifier) headers[identifierHeader] ??= identifier
    },

    async onReply(response, request) {
      const { number, method, path, headers } = request
      const isSignIn = path === 'login' || (method === 'POST' && path === 'users')
      if (isSignIn) {
        // Whoever was tired of waiting has come in by another call, and would have to leave with this one.
        if (number < lastSignIn) throw new ApiError(response.status, 'A newer sign-in counts', { request, response })
        lastSignIn = number
        // Before the identifier itself: the app may end at any moment.
        await store.put('is_customer_known', true).catch(() => {})
      }
      const given = response.headers.get(identifierHeader)
      const sent = headers[identifierHeader] ?? null
      if (!given || given === sent) return
      // A slow reply to an earlier call must not bring back the identifier from before a sign-in or a log-out.
      const isCurrent = (current: string | null) => isSignIn || current === sent
      // If the store fails, the marketplace takes the next call for a new visitor's.
      await store.update('token', (current) => (isCurrent(current) ? given : current)).catch(() => {})
    },
  }
}
