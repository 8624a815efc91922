import { Token } from '#core/locator/service-locator.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { flag, int, list, record, text } from '#core/values/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'

export class ReplyDraft extends record('ReplyDraft', {
  /** Of the mail that it answers. */
  mailId: int,
  subject: text,
  message: text,
  /** The customer has sent it. Whether it has arrived isn't known yet. */
  isSent: flag,
}) {}

class StoredDrafts extends record('StoredDrafts', { customerId: int, drafts: list(ReplyDraft) }) {}

/**
 * Replies that a customer is writing. They lie on the device until they are sent, also where the marketplace has ended the
 * sign-in meanwhile. Nobody else gets to see them: they go at a log-out, and when another customer writes one.
 */
export class ReplyDrafts {
  constructor(
    private readonly store: SecuredStore,
    private readonly user: StoredUser,
  ) {}

  async find(mailId: number): Promise<ReplyDraft | undefined> {
    const customerId = await this.user.getStoredUserId()
    const stored = await this.store.read('reply_drafts', StoredDrafts)
    return stored?.customerId === customerId ? stored.drafts.find((draft) => draft.mailId === mailId) : undefined
  }

  /** Takes the place of an older one. Without a message there is nothing to keep. */
  keep(draft: ReplyDraft): Promise<void> {
    return this.#change((drafts) => {
      const others = drafts.filter(({ mailId }) => mailId !== draft.mailId)
      return draft.message ? [...others, draft] : others
    })
  }

  /** One that has been changed since stays. */
  drop(draft: ReplyDraft): Promise<void> {
    return this.#change((drafts) => drafts.filter((other) => !other.equals(draft)))
  }

  async #change(edit: (drafts: readonly ReplyDraft[]) => readonly ReplyDraft[]) {
    const customerId = await this.user.getStoredUserId()
    const change = (stored: StoredDrafts | null) => {
      const isOwn = stored?.customerId === customerId
      const drafts = edit(isOwn ? stored.drafts : [])
      if (drafts.length) return new StoredDrafts({ customerId, drafts })
      return isOwn ? null : stored
    }
    // What a full phone doesn't take counts until the app ends.
    await this.store.update('reply_drafts', change, StoredDrafts).catch(() => {})
  }
}

export const replyDrafts = new Token<ReplyDrafts>('ReplyDrafts')
