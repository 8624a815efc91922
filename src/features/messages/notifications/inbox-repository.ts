import type { MessagingClient } from '#core/analytics/index.ts'
import { SharedState } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import { importInReach } from '#core/platform/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { InAppMessage } from '#data/models/in-app-messages.ts'

interface InboxState {
  /** The customer's notifications, newest first. Null: nobody has asked for them yet, or for those that follow. */
  readonly messages: readonly InAppMessage[] | null
  /** How many of them the customer hasn't read; null as well until they are known. */
  readonly unread: number | null
}

/** No more are listed, nor counted. */
const most = 10

const unknown: InboxState = { messages: null, unread: null }

/** The customer's notifications, and the one count of them that all screens share. */
export class InboxRepository extends SharedState<InboxState> {
  /** The customer has been told that several are unread, which happens once. */
  unreadPromptShown = false
  #loaded: readonly InAppMessage[] | null = null
  /** What the customer has read and deleted. The service may learn it later than it is asked for the messages again. */
  #read: ReadonlySet<string> = new Set()
  #deleted: ReadonlySet<string> = new Set()
  #newest = 0

  constructor(
    private readonly messaging: Pick<MessagingClient, 'getInAppMessages' | 'trackInAppOpen' | 'consumeInAppMessage'>,
    private readonly user: StoredUser,
  ) {
    super(unknown)
  }

  /**
   * Asks for the messages anew; visitors have none. Those that are known stay when that fails. Answers whether this
   * has brought them: somebody may have asked again meanwhile.
   */
  async fetchInAppMessages(): Promise<boolean> {
    const run = ++this.#newest
    const customer = await this.user.getStoredUser()
    if (!customer) return false
    // The models come with the first look, since the app's first page can do without them.
    const { InAppMessagesResponse } = await importInReach(() => import('#data/models/in-app-messages.ts'))
    const { email } = customer
    const messages = email ? (await this.messaging.getInAppMessages(email, most, InAppMessagesResponse)).messages : []
    if (run !== this.#newest) return false
    this.#loaded = messages
    this.#show()
    return true
  }

  /** The same for whoever only shows the count: a call that fails changes nothing. */
  async refresh(): Promise<boolean> {
    try {
      return await this.fetchInAppMessages()
    } catch (error) {
      reportFault(error)
      return false
    }
  }

  /** The message counts as read at once, unless the service doesn't take the report. */
  async markMessageOpened({ messageId }: InAppMessage) {
    this.#read = new Set([...this.#read, messageId])
    this.#show()
    if (await this.#isReported((email) => this.messaging.trackInAppOpen(email, messageId))) return
    this.#read = without(this.#read, messageId)
    this.#show()
  }

  /** The message is gone at once, unless the service doesn't take the report. */
  async consumeMessage({ messageId }: InAppMessage) {
    this.#deleted = new Set([...this.#deleted, messageId])
    this.#show()
    if (await this.#isReported((email) => this.messaging.consumeInAppMessage(email, messageId))) return
    this.#deleted = without(this.#deleted, messageId)
    this.#show()
  }

  async #isReported(report: (email: string) => Promise<boolean>) {
    try {
      const email = (await this.user.getStoredUser())?.email
      return !!email && (await report(email))
    } catch {
      return false
    }
  }

  #show() {
    if (!this.#loaded) return
    const messages = this.#loaded
      .filter(({ messageId }) => !this.#deleted.has(messageId))
      .map((message) => (this.#read.has(message.messageId) ? message.with({ read: true }) : message))
    // Others may have waited behind those that the customer has deleted.
    if (messages.length === 0 && this.#loaded.length === most) return this.tell(unknown)
    this.tell({ messages, unread: messages.filter(({ read }) => !read).length })
  }
}

const without = (ids: ReadonlySet<string>, gone: string) => new Set([...ids].filter((id) => id !== gone))

export const inbox = new Token<InboxRepository>('Inbox')
