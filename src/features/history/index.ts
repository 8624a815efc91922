/**
 * What customers have paid and how they rated it. A screen that uses the services below first says
 * `services.load(registerHistoryServices)`.
 */
export { type Transactions, transactions } from './list/transactions.ts'
export { type SessionFeedback, sessionFeedback } from './rating/session-feedback.ts'
export { registerHistoryServices } from './register.ts'
