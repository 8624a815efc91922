import type { SecuredStore } from '#core/storage/index.ts'
import type { ApiError } from './api-errors.ts'
import { identifierHeader } from './client-identifier.ts'
import type { ConnectivityWatcher } from './connectivity-watcher.ts'
import { failureLine } from './failure-line.ts'
import type { ApiRequest, Interceptor } from './interceptor.ts'

export interface FailureSurroundings {
  readonly store: SecuredStore
  readonly connectivity: Pick<ConnectivityWatcher, 'isConnected' | 'noteReply' | 'noteSilence'>
  /** Forgets the customer on this device and asks for a new sign-in. False when nobody was signed in. */
  readonly endSignIn: () => Promise<boolean>
  readonly logError: (text: string) => void
}

/** Failures that nobody wants to read about: part of the path, and the status if only that one is meant. */
const silenced: readonly (readonly [string, number?])[] = [['logs'], ['prequalified-offers', 404], ['login', 401]]

function isSilencedFailure(path: string, status: number | undefined) {
  return silenced.some(([part, code]) => path.includes(part) && (code === undefined || code === status))
}

/** Notices when the marketplace has ended the sign-in, and writes unexpected failures to its log. */
export function handlingFailures({ store, connectivity, endSignIn, logError }: FailureSurroundings): Interceptor {
  let ending: Promise<boolean> | null = null

  /** Calls that fail together end the sign-in once. One that was sent before the last sign-in ends nothing. */
  async function endSignInOf(request: ApiRequest) {
    if ((request.headers[identifierHeader] ?? null) !== (await store.read('token'))) return true
    ending ??= endSignIn().finally(() => {
      ending = null
    })
    return ending
  }

  return {
    onReply: () => connectivity.noteReply(),

    async onFailure(error, request) {
      if (error.response) connectivity.noteReply()
      else connectivity.noteSilence()
      if (isSignInOver(error) && (await endSignInOf(request).catch(() => false))) return
      if (isSilencedFailure(new URL(request.address).pathname, error.response?.status)) return
      if (connectivity.isConnected) logError(failureLine(error, request))
    },
  }
}

/** The marketplace answers a call that needs a customer with the address to sign in at. */
function isSignInOver({ code, response }: ApiError) {
  const { url } = Object(response?.body) as { url?: unknown }
  return code === 401 && typeof url === 'string' && url.includes('/api/login')
}
