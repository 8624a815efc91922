import { type ApiClient, path } from '#core/network/index.ts'
import { CurrentUserResponse, UserAccount } from '#data/models/account.ts'

/** The customer's account as the marketplace keeps it. */
export class UserAccounts {
  constructor(private readonly api: ApiClient) {}

  async refreshCurrentUser(userId: number): Promise<UserAccount> {
    return (await this.api.get(path`users/${userId}`, CurrentUserResponse)).user
  }

  async fetchCurrentUser(): Promise<UserAccount> {
    return (await this.api.get(path`users/current`, CurrentUserResponse)).user
  }

  /** Answers with the account as it then is. One without a password keeps the password that it had. */
  updateUser(user: UserAccount): Promise<UserAccount> {
    return this.api.put(path`user/${user.id}`, user, UserAccount)
  }
}
