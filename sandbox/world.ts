import type { Clock } from './clock.ts'
import { Line } from './control/line.ts'
import type { Panel, PanelSetting } from './control/panel.ts'
import { type Customer, Customers } from './marketplace/customers.ts'
import { Visitors } from './marketplace/visitors.ts'
import { firstEntries } from './services/remote-configuration.ts'
import { Reports } from './services/reports.ts'
import { refusal } from './wire.ts'

/**
 * What every part of the sandbox stands on. A part is a function that takes the world and gives its routes, and keeps
 * its own state in variables beside them. A reset drops the world with all its parts and makes a new one, so nothing
 * lives at the top of a module.
 */
export class World {
  readonly customers: Customers
  readonly visitors = new Visitors()
  readonly reports: Reports
  readonly line: Line
  readonly remoteEntries = firstEntries()
  /** What a person can set on the page `/sandbox`; each part adds its own. */
  readonly panels: Panel[] = []
  /** The same for each customer, in their row. */
  readonly customerSettings: ((customer: Customer) => PanelSetting)[] = []
  /** Its timers end with the world. */
  readonly clock: Clock
  readonly #releases = new Set<() => void>()

  constructor(clock: Clock) {
    this.clock = {
      now: () => clock.now(),
      after: (ms, run) => {
        const end = this.onClose(
          clock.after(ms, () => {
            end()
            run()
          }),
        )
        return end
      },
      every: (ms, run) => this.onClose(clock.every(ms, run)),
    }
    this.customers = new Customers(clock)
    this.reports = new Reports(clock)
    this.line = new Line(clock)
  }

  /** The customer who signed in with the request's identifier. */
  customerOf(request: Request): Customer | undefined {
    const id = this.visitors.customerIdOf(request)
    return this.customers.all.find((customer) => customer.id === id)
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

  /** Keeps `release` for the end of the world; calling the answer does it earlier. */
  onClose(release: () => void) {
    const once = () => {
      if (this.#releases.delete(once)) release()
    }
    this.#releases.add(once)
    return once
  }

  /** Every call that is under way is lost. */
  close() {
    this.line.cut()
    for (const release of this.#releases) release()
  }
}
