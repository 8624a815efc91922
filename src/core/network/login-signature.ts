import { hmac } from '@noble/hashes/hmac.js'
import { md5 } from '@noble/hashes/legacy.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

interface SignedRequest {
  readonly method: string
  /** From the server's root on. */
  readonly path: string
  readonly contentType: string
  readonly body: string
  /** In seconds since 1970. */
  readonly timestamp: number
  readonly nonce: string
}

/**
 * Shows the marketplace that a request comes from the app, and lets nobody send it again: a code over all of it, with the
 * time and the nonce that went into it.
 */
export function computeLoginSignature(secret: string, request: SignedRequest): string {
  const { method, path, contentType, body, timestamp, nonce } = request
  const text = [method, bytesToHex(md5(utf8ToBytes(body))), contentType, timestamp, path, nonce].join('\n')
  const code = bytesToHex(hmac(sha256, utf8ToBytes(secret), utf8ToBytes(text)))
  return btoa(`${btoa(code)}:${timestamp}:${nonce}`)
}
