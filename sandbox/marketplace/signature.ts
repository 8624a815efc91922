import { createHash, createHmac } from 'node:crypto'
import { agreed } from '../settings.ts'
import { refusal } from '../wire.ts'
import type { World } from '../world.ts'

const allowedClockError = 300

interface Signed {
  method: string
  path: string
  contentType: string | null
  body: string
  /** In seconds. */
  timestamp: string
  nonce: string
}

export function signatureOf({ method, path, contentType, body, timestamp, nonce }: Signed) {
  const bodyDigest = createHash('md5').update(body).digest('hex')
  const text = [method, bodyDigest, contentType, timestamp, path, nonce].join('\n')
  return btoa(createHmac('sha256', agreed.signingSecret).update(text).digest('hex'))
}

/** Checks that a sign-in comes from the app, is fresh, and wasn't sent before. */
export function signatureCheck(world: World) {
  const usedNonces = new Set<string>()
  const refuse = (message: string) => refusal(401, { message })

  return (request: Request, body: string) => {
    const [scheme, token = ''] = (request.headers.get('authorization') ?? '').split(' ')
    const [signature, timestamp, nonce] = Buffer.from(token, 'base64').toString().split(':')
    if (scheme !== 'MLV' || !signature || !timestamp || !nonce) throw refuse('The signature is missing.')

    const { method, headers, url } = request
    const signed = { method, path: new URL(url).pathname, contentType: headers.get('content-type'), body }
    if (signature !== signatureOf({ ...signed, timestamp, nonce })) throw refuse('The signature is wrong.')
    // A time that isn't a number is wrong, too.
    if (!(Math.abs(world.clock.now() / 1000 - Number(timestamp)) <= allowedClockError))
      throw refuse('The clock is wrong, or the request is old.')
    if (usedNonces.has(nonce)) throw refuse('This request was sent before.')
    usedNonces.add(nonce)
  }
}
