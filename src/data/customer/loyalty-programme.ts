import { Listeners } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, path } from '#core/network/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { Loyalty, RewardEnabled, RewardsEventsRequest } from '#data/models/loyalty.ts'

/** The signed-in customer's part in the loyalty programme. Each question fails when nobody is signed in. */
export class LoyaltyProgramme {
  readonly #changes = new Listeners()
  /** Hears when the marketplace has booked points that the app has earned or spent: whoever asked before has old ones. */
  readonly listen = this.#changes.listen

  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
  ) {}

  /** Whether the marketplace offers it to the customer at all. */
  async isLoyaltyEnabled(): Promise<boolean> {
    const id = await this.user.getStoredUserId()
    return (await this.api.get(path`users/${id}/settings/loyalty`, RewardEnabled)).enabled
  }

  async fetchLoyaltyMember(): Promise<Loyalty> {
    const id = await this.user.getStoredUserId()
    return this.api.get(path`loyalty/users/${id}`, Loyalty)
  }

  /** The customer now allows push messages, which may earn points. */
  async reportPushEnabled() {
    const user = await this.user.getStoredUser()
    if (!user) return
    const events = new RewardsEventsRequest({ events: ['App Push Notifications Enabled'] })
    await this.api.post(path`loyalty/users/${user.id}/events`, events)
    this.tellChange()
  }

  tellChange() {
    this.#changes.tell()
  }
}

export const loyalty = new Token<LoyaltyProgramme>('LoyaltyProgramme')
