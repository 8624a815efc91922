import { BrowserClient, defaultStackParser, makeFetchTransport, Scope } from '@sentry/react'
import type { CrashReport } from './crash-reports.ts'

/**
 * Only takes what it is handed. The client's own collectors would report errors twice, and bring along addresses, taps
 * and console lines that may hold what a customer has typed.
 */
export class SentryReports {
  readonly #client: BrowserClient

  constructor(address: string, environment: string) {
    const dsn = new URL(address)
    // The client insists on a key, which the local marketplace has no use for.
    dsn.username ||= 'local'
    this.#client = new BrowserClient({
      dsn: dsn.href,
      environment,
      transport: makeFetchTransport,
      stackParser: defaultStackParser,
      integrations: [],
    })
    this.#client.init()
  }

  record({ error, isFatal, userId, keys }: CrashReport) {
    const scope = new Scope()
    scope.setLevel(isFatal ? 'fatal' : 'error')
    scope.setUser({ id: userId })
    scope.setTags(keys)
    this.#client.captureException(error, undefined, scope)
  }
}
