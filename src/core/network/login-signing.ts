import type { Clock } from '#core/controller/lifetime.ts'
import { NoConnectionError } from './api-errors.ts'
import type { ApiRequest, Interceptor } from './interceptor.ts'

/** Signs the requests that carry a customer's credentials. */
export const signingLogins = (secret: string, clock: Clock): Interceptor => ({
  async onRequest(request) {
    if (!carriesCredentials(request)) return
    // Whoever is signed in needs none of it. The screens for signing in bring it along.
    const { computeLoginSignature } = await import('./login-signature.ts').catch((cause) => {
      throw new NoConnectionError({ request, cause })
    })
    const token = computeLoginSignature(secret, {
      method: request.method,
      path: new URL(request.address).pathname,
      contentType: request.headers['content-type']!,
      body: request.body!,
      timestamp: Math.round(clock.now() / 1000),
      nonce: crypto.randomUUID().replaceAll('-', ''),
    })
    request.headers.authorization = `MLV ${token}`
  },
})

function carriesCredentials({ path, body }: ApiRequest) {
  if (!body || !(path === 'login' || path.includes('users/'))) return false
  const { userNameEmail, password, phoneNumber, pin } = JSON.parse(body)
  return (userNameEmail != null && password != null) || (phoneNumber != null && pin != null)
}
