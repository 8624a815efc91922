// This module imports nothing: it has to hear the errors of all others, from their first line on.

const early: unknown[] = []
let take: (error: unknown) => void = (error) => early.push(error)

/** Reports an error that nobody else hears of. */
export const reportAppError = (error: unknown) => take(error)

/** Errors from before this call are handed over too. */
export function reportErrorsTo(report: (error: unknown) => void) {
  take = report
  for (const error of early.splice(0)) report(error)
}

window.addEventListener('error', ({ error, message }) => {
  // A browser says so when a layout needs one more frame, which is no error.
  if (!message.startsWith('ResizeObserver loop')) reportAppError(error ?? message)
})
window.addEventListener('unhandledrejection', ({ reason }) => reportAppError(reason))
