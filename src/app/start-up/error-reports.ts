import type { CrashReports } from '#core/analytics/index.ts'
import { ApiError, InvalidReplyError, type LogWriter, NoConnectionError } from '#core/network/index.ts'
import { NoStoredUserError, type StoredUser } from '#data/customer/stored-user.ts'

interface Services {
  user: StoredUser
  log: LogWriter
  crashReports: CrashReports
  /** The location of the page that is shown. */
  screenRoute(): string
}

/** What the phone's own code says of a lost connection. Calls of the app have their own errors for it. */
const connectivityFragments = [
  'Failed host lookup:',
  'Connection reset by peer',
  'Connection closed before full header was received',
  'Software caused connection abort',
  'Connection failed',
  'Connection refused',
  'Connection terminated during handshake',
  'Bad file descriptor',
]

/** Reports errors to the marketplace's log and to the service that collects them. */
export const errorReporter = (services: Services) => (error: unknown) => {
  // A report that can't be made or sent is given up: its error would be the next to report.
  report(error, services).catch(() => {})
}

async function report(error: unknown, { user, log, crashReports, screenRoute }: Services) {
  const errorId = crypto.randomUUID()
  const userId = await user.getStoredUser().then(
    (stored) => (stored ? String(stored.id) : 'Anonymous'),
    () => 'unknown',
  )
  const route = screenRoute()
  const stackTrace = (error instanceof Error && error.stack) || null
  const errorText = `${error} | ${stackTrace}`
  const isConnectivityIssue = classifyConnectivityIssue(error, errorText)

  if (!isConnectivityIssue)
    log.logInformation(`ErrorId: ${errorId} | UserId: ${userId} | ScreenRoute: ${route} | ${errorText}`)

  // Without a connection there is nothing to find out.
  if (error instanceof NoConnectionError) return
  const networkInfo = isConnectivityIssue && describeNetworkFailure(error)
  crashReports.record({
    error,
    isFatal: !isConnectivityIssue,
    userId,
    keys: {
      error_id: errorId,
      user_id: userId,
      screen_route: route,
      is_connectivity_issue: String(isConnectivityIssue),
      ...(networkInfo && { network_info: networkInfo }),
    },
  })
}

/** A call that failed, whatever its status. A reply of the wrong shape is the fault of whoever wrote one of the two sides. */
const isFailedCall = (error: unknown): error is ApiError =>
  error instanceof ApiError && !(error instanceof InvalidReplyError) && !(error instanceof NoStoredUserError)

const classifyConnectivityIssue = (error: unknown, errorText: string) =>
  isFailedCall(error) || connectivityFragments.some((fragment) => errorText.includes(fragment))

function describeNetworkFailure(error: unknown) {
  if (!isFailedCall(error) || !error.call) return undefined
  // Queries hold what customers have typed.
  const lines = [`Endpoint: ${error.call.address.split('?')[0]}`]
  if (error.response) {
    lines.push(`\nStatus Code: ${error.response.status}\n`)
    if (error.response.statusText) lines.push(`\nStatus Message: ${error.response.statusText}\n`)
  }
  return lines.join('')
}
