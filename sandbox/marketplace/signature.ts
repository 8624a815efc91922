import { createHash, createHmac } from 'node:crypto'
import { agreed } from '../settings.ts'
import { refusal } from '../wire.ts'
import type { World } from '../world.ts'

const allowedClockError = 300

/** Checks that a sign-in comes from the app, is fresh, and wasn't sent before. */
export function signatureCheck(world: World) {
  const usedNonces = new Set<string>()

  return (request: Request, body: string) => {
    const refuse = (message: string) => refusal(401, { message })
    const [scheme, token = ''] = (request.headers.get('authorization') ?? '').split(' ')
    const [signature, timestamp, nonce] = Buffer.from(token, 'base64').toString().split(':')
    if (scheme !== 'MLV' || !signature || !timestamp || !nonce) throw refuse('The signature is missing.')

    const bodyDigest = createHash('md5').update(body).digest('hex')
    const contentType = request.headers.get('content-type')
    const path = new URL(request.url).pathname
    const signed = [request.method, bodyDigest, contentType, timestamp, path, nonce].join('\n')
    const code = createHmac('sha256', agreed.signingSecret).update(signed).digest('hex')
    if (signature !== Buffer.from(code).toString('base64')) throw refuse('The signature is wrong.')

    if (Math.abs(world.clock.now() / 1000 - Number(timestamp)) > allowedClockError)
      throw refuse('The clock is wrong, or the request is old.')
    if (usedNonces.has(nonce)) throw refuse('This request was sent before.')
    usedNonces.add(nonce)
  }
}
