import type { Release, Stateful } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'

export interface InboxState {
  /** How many notifications the customer hasn't read. Null: nobody has counted them yet. */
  readonly unread: number | null
}

/** The customer's notifications, and the one count of them that all screens share. */
export class InboxRepository implements Stateful<InboxState> {
  state: InboxState = { unread: null }
  readonly #listeners = new Set<(state: InboxState) => void>()

  readonly listen = (listener: (state: InboxState) => void): Release => {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  /** Counts anew. The old count stays where that fails. */
  async refresh(): Promise<void> {}
}

export const inbox = new Token<InboxRepository>('Inbox')
