import type { Clock } from '#core/controller/index.ts'
import type { Phone } from '#core/platform/index.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { carryingIdentifier, identifierHeader } from './client-identifier.ts'
import { type FailureSurroundings, handlingFailures } from './failure-handling.ts'
import type { Interceptor } from './interceptor.ts'
import { signingLogins } from './login-signing.ts'
import { buildUserAgent } from './user-agent.ts'

const namingApp = (phone: Phone): Interceptor => ({
  async onRequest({ headers }) {
    const name = await buildUserAgent(phone).catch(() => null)
    if (name) headers['user-agent'] = name
  },
})

/** By which the marketplace knows the app. */
export const identification = (store: SecuredStore, phone: Phone): readonly Interceptor[] => [
  carryingIdentifier(store),
  namingApp(phone),
]

/** A special offer is used with the identifier that came along with it. */
const copyingOfferToken: Interceptor = {
  onReply({ headers, body }, { method, path }) {
    const { specialOffer } = Object(body) as { specialOffer?: unknown }
    if (method === 'POST' && path.includes('special-offers') && typeof specialOffer === 'object' && specialOffer)
      Object.assign(specialOffer, { token: headers.get(identifierHeader) })
  },
}

interface MarketplaceSurroundings extends FailureSurroundings {
  readonly phone: Phone
  readonly signingSecret: string
  readonly clock?: Clock
}

/** What calls to the marketplace's REST interface need beyond those to any other server. */
export const marketplaceInterceptors = (surroundings: MarketplaceSurroundings): readonly Interceptor[] => [
  signingLogins(surroundings.signingSecret, surroundings.clock),
  ...identification(surroundings.store, surroundings.phone),
  copyingOfferToken,
  handlingFailures(surroundings),
]
