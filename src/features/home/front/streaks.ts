import { type ApiClient, path, ServerError } from '#core/network/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { RewardEnabled, Streak, StreakResponse } from '#data/models/loyalty.ts'

/** The days in a row on which the signed-in customer had a reading. */
export class Streaks {
  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
  ) {}

  /** Null where the marketplace counts none for the customer. */
  async fetchStreak(): Promise<Streak | null> {
    const id = await this.user.getStoredUserId()
    const { enabled } = await this.api.get(path`users/${id}/settings/loyalty-streaks`, RewardEnabled)
    if (!enabled) return null
    const { streak, code } = await this.api.get(path`loyalty/users/${id}/streaks`, StreakResponse)
    if (!streak && code !== 'success') throw new ServerError(0, 'network error')
    return streak ?? new Streak({})
  }
}
