import { BrowserClient, defaultStackParser, makeFetchTransport, Scope } from '@sentry/react'
import type { CrashReport } from './crash-reports.ts'

/**
 * Only takes what it is handed. The client's own collectors would report errors twice, and bring along addresses, taps
 * and console lines that may hold what a customer has typed.
 */
export class SentryReports {
  readonly #address: string
  readonly #environment: string
  #client?: BrowserClient
  #userId?: string

  /** With an empty address nothing is collected. */
  constructor(address: string, environment: string) {
    this.#address = address
    this.#environment = environment
  }

  setUser(userId: string | null) {
    this.#userId = userId ?? undefined
  }

  record({ error, isFatal, keys }: CrashReport) {
    if (!this.#address) return
    this.#client ??= this.#open()
    const scope = new Scope()
    scope.setLevel(isFatal ? 'fatal' : 'error')
    scope.setUser(this.#userId ? { id: this.#userId } : null)
    scope.setTags(keys)
    this.#client.captureException(error, undefined, scope)
  }

  #open() {
    const dsn = new URL(this.#address)
    // The client insists on a key, which the local marketplace has no use for.
    dsn.username ||= 'local'
    const client = new BrowserClient({
      dsn: dsn.href,
      environment: this.#environment,
      transport: makeFetchTransport,
      stackParser: defaultStackParser,
      integrations: [],
    })
    client.init()
    return client
  }
}
