import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { type Clock, systemClock } from '#core/controller/lifetime.ts'
import type { ApiRequest, Interceptor } from './interceptor.ts'

export interface SignedRequest {
  readonly method: string
  /** From the server's root on. */
  readonly path: string
  readonly contentType: string
  readonly body: string
  /** In seconds since 1970. */
  readonly timestamp: number
  readonly nonce: string
}

/** Signs requests that carry a customer's credentials: they come from the app, and nobody can send them again. */
export const signingLogins = (secret: string, clock: Clock = systemClock): Interceptor => ({
  async onRequest(request) {
    if (!carriesCredentials(request)) return
    const token = await computeLoginSignature(secret, {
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

/** What the marketplace computes again: a code over the request, with the time and the nonce that went into it. */
export async function computeLoginSignature(secret: string, request: SignedRequest): Promise<string> {
  const { method, path, contentType, body, timestamp, nonce } = request
  const text = [method, bytesToHex(md5(utf8ToBytes(body))), contentType, timestamp, path, nonce].join('\n')
  const hmac = { name: 'HMAC', hash: 'SHA-256' }
  const key = await crypto.subtle.importKey('raw', utf8ToBytes(secret), hmac, false, ['sign'])
  const code = bytesToHex(new Uint8Array(await crypto.subtle.sign(hmac, key, utf8ToBytes(text))))
  return btoa(`${btoa(code)}:${timestamp}:${nonce}`)
}
