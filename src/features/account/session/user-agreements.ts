import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, ApiError, path } from '#core/network/index.ts'
import { type PlatformName, platformAppType } from '#core/platform/index.ts'
import { wrapped } from '#core/values/index.ts'
import { UserAgreement } from '#data/models/account.ts'

const reply = wrapped('userAgreement', UserAgreement)

/** Whether a customer has accepted the current user agreement. */
export class UserAgreements {
  #acceptances = 0

  constructor(
    private readonly api: ApiClient,
    private readonly platform: PlatformName,
  ) {}

  async isUserAgreementAccepted(userId: number): Promise<boolean> {
    const before = this.#acceptances
    const { isAccepted } = await this.api.get(path`user-agreements/${userId}`, reply)
    // A slow answer may be older than the customer's own.
    return isAccepted || this.#acceptances > before
  }

  /** Answers whether the marketplace now counts it as accepted. */
  async acceptUserAgreement(userId: number): Promise<boolean> {
    const isAccepted = await this.#accept(userId)
    if (isAccepted) this.#acceptances++
    return isAccepted
  }

  async #accept(userId: number) {
    const acceptance = new UserAgreement({
      id: userId,
      userId,
      isAccepted: true,
      eventSource: platformAppType(this.platform),
    })
    try {
      return (await this.api.post(path`user-agreements`, reply.write(acceptance), reply, { isRepeatable: true }))
        .isAccepted
    } catch (error) {
      // Accepted before, perhaps on another device.
      if (error instanceof ApiError && error.code === 409) return true
      throw error
    }
  }
}

export const userAgreements = new Token<UserAgreements>('UserAgreements')
