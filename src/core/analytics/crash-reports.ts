import { Token } from '#core/locator/service-locator.ts'

/** An error that nobody expected, with what is known of its surroundings. */
export interface CrashReport {
  readonly error: unknown
  readonly isFatal: boolean
  /** The customer's id, or what stands in for it. */
  readonly userId: string
  readonly keys: Readonly<Record<string, string>>
}

/** The outside service that collects errors. Its client loads on its own, and what is reported waits for it. */
export class CrashReports {
  #client?: Promise<{ record(report: CrashReport): void }>

  /** With an empty address nothing is collected. */
  constructor(
    private readonly address: string,
    private readonly environment: string,
  ) {}

  /** Loads the client ahead of the first report: without a network it couldn't be. */
  async start() {
    if (!this.address) return undefined
    this.#client ??= this.#load()
    try {
      return await this.#client
    } catch (error) {
      this.#client = undefined
      throw error
    }
  }

  async record(report: CrashReport) {
    const client = await this.start()
    client?.record(report)
  }

  async #load() {
    const { SentryReports } = await import('./sentry-reports.ts')
    return new SentryReports(this.address, this.environment)
  }
}

export const crashReports = new Token<CrashReports>('CrashReports')
