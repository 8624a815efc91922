import { HTTPException } from 'hono/http-exception'
import type { Clock } from './clock.ts'
import type { Panel } from './control/panel.ts'
import { type Customer, seedCustomers } from './marketplace/customers.ts'
import { Visitors } from './marketplace/visitors.ts'
import { Reports } from './services/reports.ts'

/**
 * What every part of the sandbox stands on. A part is a function that takes the world and gives its routes, and keeps
 * its own state in variables beside them. A reset drops the world with all its parts and makes a new one, so nothing
 * lives at the top of a module.
 */
export class World {
  readonly customers: Customer[]
  readonly visitors = new Visitors()
  readonly reports: Reports
  /** What a person can set on the page `/sandbox`; each part adds its own. */
  readonly panels: Panel[] = []
  readonly #releases = new Set<() => void>()
  #randomState = 20_261_231

  constructor(readonly clock: Clock) {
    this.customers = seedCustomers(clock.now())
    this.reports = new Reports(clock)
  }

  /** The customer who signed in with the request's identifier. */
  customerOf(request: Request): Customer | undefined {
    const id = this.visitors.customerIdOf(request)
    return this.customers.find((customer) => customer.id === id)
  }

  /**
   * The customer behind a request that needs one. Refuses visitors, and with `userId`, which is the id in the
   * address, also every other customer.
   */
  signedIn(request: Request, userId?: string): Customer {
    const customer = this.customerOf(request)
    if (!customer) throw refusal(401, { url: '/api/login' })
    if (userId !== undefined && userId !== String(customer.id)) throw refusal(403, { message: 'Not your data.' })
    return customer
  }

  /** From 0 up to 1, and the same row of numbers after every start, for making content. */
  random(): number {
    this.#randomState = (this.#randomState + 0x6d2b79f5) | 0
    let mixed = Math.imul(this.#randomState ^ (this.#randomState >>> 15), 1 | this.#randomState)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }

  /** Timers and waiting requests end with the world. */
  onClose(release: () => void) {
    this.#releases.add(release)
    return () => void this.#releases.delete(release)
  }

  close() {
    for (const release of this.#releases) release()
    this.#releases.clear()
  }
}

/** An answer to throw from wherever a request turns out to be wrong. */
export const refusal = (status: 400 | 401 | 403 | 404 | 409 | 422, body: object) =>
  new HTTPException(status, { res: Response.json(body, { status }) })
