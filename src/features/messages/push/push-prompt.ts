import type { Analytics } from '#core/analytics/index.ts'
import { quietly } from '#core/analytics/quietly.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { PushService } from '#core/push/push-service.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import type { LoyaltyProgramme } from '#data/customer/loyalty-programme.ts'

/** Shown so often, the page asks no more. */
const mostPrompts = 5

/** Asks the customer for push messages before the phone does: the phone asks only once. */
export class PushPrompt {
  constructor(
    private readonly store: SecuredStore,
    private readonly push: PushService,
    private readonly loyalty: Pick<LoyaltyProgramme, 'reportPushEnabled'>,
    private readonly analytics: Analytics,
  ) {}

  /**
   * Opens the page from home or the account, once ever. Before it is known whether that is due, the customer may have gone
   * elsewhere: `canOpen` has the last word, and then the question waits for the next time.
   */
  async promptOnce(canOpen: () => boolean, openPage: () => Promise<unknown>) {
    if (!(await this.#isDue()) || !canOpen()) return
    const closed = openPage()
    await this.store.update('push_notifications_value_proposition_status', (status) => (status ?? 0) | 1)
    await this.store.update('push_notifications_count', (count) => (count ?? 0) + 1)
    await closed
  }

  async #isDue() {
    if (((await this.store.read('push_notifications_count')) ?? 0) > 3) return false
    if (((await this.store.read('push_notifications_value_proposition_status')) ?? 0) & 1) return false
    return (await this.push.authorizationStatus()) === 'notDetermined'
  }

  /** Whether the page that was opened has something to ask, and whether for the last time. It counts. */
  async open(): Promise<{ shouldShow: boolean; isLastTime: boolean }> {
    if ((await this.push.authorizationStatus()) === 'authorized') return { shouldShow: false, isLastTime: false }
    let before = 0
    await this.store.update('push_notifications_screen_count', (count) => {
      before = count ?? 0
      return Math.min(before + 1, mostPrompts)
    })
    return { shouldShow: before < mostPrompts, isLastTime: before === mostPrompts - 1 }
  }

  /** Lets the phone ask. Nobody waits for those who hear of the answer. */
  async enableNotifications() {
    const isAllowed = (await this.push.requestPermission()) === 'authorized'
    if (isAllowed) void quietly('reportPushEnabled', () => this.loyalty.reportPushEnabled())
    this.analytics.trackEvent('Notification Preferences Changed', { value: isAllowed ? 'Enabled' : 'Disabled' })
    this.analytics.trackEvent(isAllowed ? 'Popup Push Allow Clicked' : 'Popup Push Don’t Allow Clicked')
    this.analytics.trackEvent('Enable Notification Button Clicked')
  }

  decline() {
    this.analytics.trackEvent('Not Now Notification Button Clicked')
  }
}

export const pushPrompt = new Token<PushPrompt>('PushPrompt')
