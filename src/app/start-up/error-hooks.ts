import { ErrorReports } from './error-reports.ts'

export const errorReports = new ErrorReports()

window.addEventListener('error', ({ error, message }) => {
  // A browser says so when a layout needs one more frame, which is no error.
  if (!message.startsWith('ResizeObserver loop')) errorReports.reportAppError(error ?? message)
})
window.addEventListener('unhandledrejection', ({ reason }) => errorReports.reportAppError(reason))
