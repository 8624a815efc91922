import { Token } from '#core/locator/service-locator.ts'

export interface Customer {
  readonly id: number
  readonly email?: string | null
}

/** Who can be told about a customer. They are told in this order. */
export type InformedService = 'analytics' | 'recording' | 'messaging' | 'fraudDetection' | 'attribution'

export interface Introduction {
  /** The customer has just registered: what they did as a visitor belongs to them. */
  readonly isNew?: boolean
  /** Everybody, unless some are named. */
  readonly to?: readonly InformedService[]
}

/** Tells the outside services who the customer is. Nobody waits for it, and no service waits long for another. */
export interface CustomerReports {
  assignUser(customer: Customer, introduction?: Introduction): void
  /**
   * The customer is gone. What was still to be told about them is dropped. The start after a log-out leads here. Done once
   * the services have been told.
   */
  unAssignUser(): Promise<void>
}

export const customerReports = new Token<CustomerReports>('CustomerReports')
