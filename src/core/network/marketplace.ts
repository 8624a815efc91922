import type { Phone } from '#core/platform/index.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import type { MarketplaceClock } from '#core/timing/marketplace-clock.ts'
import { carryingIdentifier, identifierHeader } from './client-identifier.ts'
import { type FailureSurroundings, handlingFailures } from './failure-handling.ts'
import type { ApiRequest, Interceptor } from './interceptor.ts'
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

/** A refusal tells the time as well: a login signed at a wrong one works when it is tried again. */
function tellingTime(clock: MarketplaceClock): Interceptor {
  const calls = new WeakMap<ApiRequest, (date: string | null) => void>()
  return {
    onRequest: (request) => void calls.set(request, clock.beginCall()),
    onReply: ({ headers }, request) => calls.get(request)?.(headers.get('date')),
    onFailure: ({ response }, request) => calls.get(request)?.(response?.headers.get('date') ?? null),
  }
}

interface MarketplaceSurroundings extends FailureSurroundings {
  readonly phone: Phone
  readonly signingSecret: string
  readonly clock: MarketplaceClock
}

/** What calls to the marketplace's REST interface need beyond those to any other server. */
export const marketplaceInterceptors = (surroundings: MarketplaceSurroundings): readonly Interceptor[] => [
  signingLogins(surroundings.signingSecret, surroundings.clock),
  ...identification(surroundings.store, surroundings.phone),
  copyingOfferToken,
  tellingTime(surroundings.clock),
  handlingFailures(surroundings),
]
