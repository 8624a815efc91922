import { type ApiClient, ApiError, path } from '#core/network/index.ts'
import { LoginRequest, LoginResult, SignInResult } from '#data/models/account.ts'

export type Provider = 'Google' | 'Apple'

export type Refusal =
  | 'invalidCredentials'
  | 'tooManyAttempts'
  /** The provider's e-mail belongs to an account that signs in another way. */
  | 'emailConflict'
  /** The account signs in with this provider. */
  | Provider

const refusals: ReadonlyMap<unknown, Refusal> = new Map([
  [1, 'invalidCredentials'],
  [2, 'tooManyAttempts'],
  [5, 'tooManyAttempts'],
  [12, 'emailConflict'],
  [13, 'Google'],
  [27, 'Google'],
  [14, 'Apple'],
])

/** The marketplace knows why it doesn't let somebody in. */
export class LoginRefusedError extends Error {
  constructor(readonly reason: Refusal) {
    super(`The sign-in was refused: ${reason}.`)
  }
}

/** Asks the marketplace to let a customer in. */
export class AuthRepository {
  constructor(private readonly api: ApiClient) {}

  loginWithCredentials(userNameEmail: string, password: string): Promise<SignInResult> {
    return refusing(this.api.post(path`login`, new LoginRequest({ userNameEmail, password }), SignInResult))
  }

  loginWithIdToken(token: string): Promise<SignInResult> {
    const headers = { authorization: `Bearer ${token}` }
    return refusing(this.api.post(path`login`, {}, SignInResult, { headers }))
  }
}

async function refusing<T>(login: Promise<T>): Promise<T> {
  try {
    return await login
  } catch (error) {
    const reason = error instanceof ApiError && error.code === 401 && refusals.get(resultCodeOf(error))
    throw reason ? new LoginRefusedError(reason) : error
  }
}

function resultCodeOf({ response }: ApiError) {
  try {
    return LoginResult.fromJson(response?.body).resultCode
  } catch {
    return undefined
  }
}
