import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, ApiError, path } from '#core/network/index.ts'
import { type PlatformName, platformAppType } from '#core/platform/index.ts'
import { wrapped } from '#core/values/index.ts'
import { UserAgreement } from '#data/models/account.ts'

const reply = wrapped('userAgreement', UserAgreement)

/** Whether a customer has accepted the current user agreement. */
export class UserAgreements {
  constructor(
    private readonly api: ApiClient,
    private readonly platform: PlatformName,
  ) {}

  async isUserAgreementAccepted(userId: number): Promise<boolean> {
    return (await this.api.get(path`user-agreements/${userId}`, reply)).isAccepted
  }

  /** Answers whether the marketplace now counts it as accepted. */
  async acceptUserAgreement(userId: number): Promise<boolean> {
    const acceptance = new UserAgreement({
      id: userId,
      userId,
      isAccepted: true,
      eventSource: platformAppType(this.platform),
    })
    try {
      return (await this.api.post(path`user-agreements`, reply.write(acceptance), reply)).isAccepted
    } catch (error) {
      // Accepted before, perhaps on another device.
      if (error instanceof ApiError && error.code === 409) return true
      throw error
    }
  }
}

export const userAgreements = new Token<UserAgreements>('UserAgreements')
