import { Token } from '#core/locator/service-locator.ts'
import { CustomerEntries, type SecuredStore } from '#core/storage/index.ts'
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

/**
 * Replies that a customer is writing. They lie on the device until they are sent, also where the marketplace has ended the
 * sign-in meanwhile. They go at a log-out.
 */
export class ReplyDrafts {
  readonly #drafts: CustomerEntries<readonly ReplyDraft[]>

  constructor(
    store: SecuredStore,
    private readonly user: StoredUser,
  ) {
    this.#drafts = new CustomerEntries(store, 'reply_drafts', list(ReplyDraft))
  }

  async find(mailId: number): Promise<ReplyDraft | undefined> {
    const drafts = await this.#drafts.find(await this.user.getStoredUserId())
    return drafts?.find((draft) => draft.mailId === mailId)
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
    // What a full phone doesn't take counts until the app ends.
    await this.#drafts.update(customerId, (drafts = []) => edit(drafts)).catch(() => {})
  }
}

export const replyDrafts = new Token<ReplyDrafts>('ReplyDrafts')
