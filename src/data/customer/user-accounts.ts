import { Listeners } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, NotFoundError, path, RefusedError, UnprocessableEntityError } from '#core/network/index.ts'
import {
  CreateUserRequest,
  CurrentUserResponse,
  type NewUser,
  SignUpErrorBody,
  UserAccount,
} from '#data/models/account.ts'
import { BestMatchResultResponse } from '#data/models/best-match.ts'

/** The marketplace doesn't take an account as it was sent. */
export class AccountRefusedError extends RefusedError {
  /** Such as "EmailAlreadyInUse". */
  constructor(readonly resultCode: string) {
    super(`The account was refused: ${resultCode}`)
  }
}

/** The customer's account as the marketplace keeps it. */
export class UserAccounts {
  readonly #changes = new Listeners()
  /** Hears when the customer has changed their account, of which the device doesn't store everything. */
  readonly listen = this.#changes.listen

  constructor(private readonly api: ApiClient) {}

  createUser(user: NewUser): Promise<CurrentUserResponse> {
    return refusing(this.api.post(path`users`, CreateUserRequest.write(user), CurrentUserResponse))
  }

  async refreshCurrentUser(userId: number): Promise<UserAccount> {
    return (await this.api.get(path`users/${userId}`, CurrentUserResponse)).user
  }

  async fetchCurrentUser(): Promise<UserAccount> {
    return (await this.api.get(path`users/current`, CurrentUserResponse)).user
  }

  /** What the customer last answered to the questions that find the best match: null if they never have. */
  async fetchRecentBestMatch(userId: number): Promise<BestMatchResultResponse | null> {
    try {
      return await this.api.get(path`v2/best-match/recent-response`, BestMatchResultResponse, {
        query: { uid: userId },
      })
    } catch (error) {
      if (error instanceof NotFoundError) return null
      throw error
    }
  }

  /** Answers with the account as it then is. One without a password keeps the password that it had. */
  async updateUser(user: UserAccount): Promise<UserAccount> {
    const updated = await refusing(this.api.put(path`user/${user.id}`, user, UserAccount, { isRepeatable: true }))
    this.#changes.tell()
    return updated
  }
}

async function refusing<T>(call: Promise<T>): Promise<T> {
  try {
    return await call
  } catch (error) {
    if (!(error instanceof UnprocessableEntityError)) throw error
    throw new AccountRefusedError(error.read(SignUpErrorBody)?.resultCode ?? '')
  }
}

export const userAccounts = new Token<UserAccounts>('UserAccounts')
