import { Token } from '#core/locator/service-locator.ts'

/** An error that nobody expected, with what is known of its surroundings. */
export interface CrashReport {
  readonly error: unknown
  readonly isFatal: boolean
  /** The customer's id, or what stands in for it. */
  readonly userId: string
  readonly keys: Readonly<Record<string, string>>
}

/** Tells the services that collect errors. Nobody waits for it. */
export interface CrashReports {
  record(report: CrashReport): void
}

export const crashReports = new Token<CrashReports>('CrashReports')
