import { raiseLater } from '../controller/lifetime.ts'
import type { SecuredStore } from './secured-store.ts'

/** The identity of this installation: made once, kept until the app's data is erased. */
export async function getClientUuid(store: SecuredStore): Promise<string> {
  const fresh = timeBasedUuid(Date.now())
  return store
    .update('client_uuid', (known) => known ?? fresh)
    .catch((error) => {
      // Without a place to keep it, it counts for as long as it is needed.
      raiseLater(error)
      return fresh
    })
}

/** A UUID of version 1: the time in steps of 100 ns since 1582, a random sequence and a random node. */
function timeBasedUuid(now: number): string {
  const time = ((BigInt(now) + 12_219_292_800_000n) * 10_000n).toString(16).padStart(15, '0')
  const random = crypto.getRandomValues(new Uint8Array(8))
  random[0] = (random[0]! & 0x3f) | 0x80
  random[2]! |= 0x01 // no network card has such an address
  const rest = Array.from(random, (byte) => byte.toString(16).padStart(2, '0')).join('')
  return [time.slice(7), time.slice(3, 7), `1${time.slice(0, 3)}`, rest.slice(0, 4), rest.slice(4)].join('-')
}
