import { type ApiClient, ApiError, path } from '#core/network/index.ts'
import { PhoneLoginRequest, PhoneLoginResult } from '#data/models/account.ts'

export interface PhoneLoginAnswer {
  readonly userId: number
  /** The account has no password yet, and gets one before the customer goes on. */
  readonly needsPassword: boolean
}

/** Why a sign-in by phone failed, as far as the marketplace says. */
export class PhoneLoginError extends Error {
  constructor(
    readonly resultCode?: number | null,
    options?: ErrorOptions,
  ) {
    super('The sign-in by phone has failed.', options)
  }
}

const passwordMissing = 8

/** Asks the marketplace to let a customer in by phone number and PIN. The number is the international one without "+". */
export class PhoneLogin {
  constructor(private readonly api: ApiClient) {}

  async login(phoneNumber: string, pin: string): Promise<PhoneLoginAnswer> {
    try {
      const request = new PhoneLoginRequest({ phoneNumber, pin })
      const { userid, resultCode } = await this.api.post(path`login`, request, PhoneLoginResult)
      if (userid === null) throw new PhoneLoginError(resultCode)
      return { userId: userid, needsPassword: resultCode === passwordMissing }
    } catch (error) {
      throw error instanceof ApiError ? new PhoneLoginError(resultCodeOf(error), { cause: error }) : error
    }
  }
}

function resultCodeOf({ response }: ApiError) {
  try {
    return PhoneLoginResult.fromJson(response?.body).resultCode
  } catch {
    return undefined
  }
}
