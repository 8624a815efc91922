import { quietly } from '#core/analytics/quietly.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { PlatformName } from '#core/platform/index.ts'
import type { PushService } from '#core/push/push-service.ts'
import type { AccountAttentionController } from '#data/customer/account-attention-controller.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { InboxRepository } from './notifications/inbox-repository.ts'

/** The number on the app's icon: unread mails, and where the customer allows notifications, unread ones of these. */
export class AppBadge {
  #newest = 0
  #shown: number | null = null

  constructor(
    private readonly push: Pick<PushService, 'authorizationStatus' | 'setBadge'>,
    private readonly attention: Pick<AccountAttentionController, 'state' | 'listen'>,
    private readonly inbox: Pick<InboxRepository, 'state' | 'listen'>,
    private readonly user: StoredUser,
    private readonly platform: PlatformName,
  ) {
    const update = () => void quietly('updateMailBadge', () => this.#update())
    attention.listen(update)
    inbox.listen(update)
    update()
  }

  async #update() {
    const run = ++this.#newest
    const areAllowed = (await this.push.authorizationStatus()) === 'authorized'
    const hasCustomer = await this.user.hasStoredUser()
    if (run !== this.#newest) return
    const { unreadMails } = this.attention.state
    // Until the customer's mails are counted, the number of the last run stays.
    if (hasCustomer && unreadMails === null) return
    const count = (unreadMails ?? 0) + (areAllowed ? (this.inbox.state.unread ?? 0) : 0)
    // On iOS a push message may have changed the number since.
    if (count === this.#shown && this.platform !== 'ios') return
    await this.push.setBadge(count)
    this.#shown = count
  }
}

export const appBadge = new Token<AppBadge>('AppBadge')
