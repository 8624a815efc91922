import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, ApiError, path, RefusedError } from '#core/network/index.ts'
import { LoginRequest, LoginResult, PhoneLoginRequest, PhoneLoginResult, SignInResult } from '#data/models/account.ts'

export type Provider = 'Google' | 'Apple'

export type Refusal =
  | 'wrongCredentials'
  | 'tooManyAttempts'
  | 'missingCredentials'
  /** The account of this phone signs in by e-mail. */
  | 'emailAccount'
  /** The provider's e-mail belongs to an account that signs in another way. */
  | 'emailConflict'
  /** The account signs in with this provider. */
  | Provider

const refusals: ReadonlyMap<unknown, Refusal> = new Map([
  [1, 'wrongCredentials'],
  [2, 'tooManyAttempts'],
  [5, 'tooManyAttempts'],
  [7, 'missingCredentials'],
  [9, 'emailAccount'],
  [12, 'emailConflict'],
  [13, 'Google'],
  [27, 'Google'],
  [14, 'Apple'],
])

/** The marketplace knows why it doesn't let somebody in. */
export class LoginRefusedError extends RefusedError {
  constructor(readonly reason: Refusal) {
    super(`The sign-in was refused: ${reason}.`)
  }
}

/** Whoever is let in twice is let in. */
const again = { isRepeatable: true }

/** Asks the marketplace to let a customer in. Every way fails with a `LoginRefusedError` when the marketplace says why. */
export class AuthRepository {
  constructor(private readonly api: ApiClient) {}

  loginWithCredentials(userNameEmail: string, password: string): Promise<SignInResult> {
    return refusing(this.api.post(path`login`, new LoginRequest({ userNameEmail, password }), SignInResult, again))
  }

  /** The number is the international one without "+". */
  loginWithPhone(phoneNumber: string, pin: string): Promise<PhoneLoginResult> {
    return refusing(this.api.post(path`login`, new PhoneLoginRequest({ phoneNumber, pin }), PhoneLoginResult, again))
  }

  loginWithIdToken(token: string): Promise<SignInResult> {
    const headers = { authorization: `Bearer ${token}` }
    return refusing(this.api.post(path`login`, {}, SignInResult, { ...again, headers }))
  }
}

async function refusing<T>(login: Promise<T>): Promise<T> {
  try {
    return await login
  } catch (error) {
    const reason = error instanceof ApiError && error.code === 401 && refusals.get(error.read(LoginResult)?.resultCode)
    throw reason ? new LoginRefusedError(reason) : error
  }
}

export const authRepository = new Token<AuthRepository>('AuthRepository')
