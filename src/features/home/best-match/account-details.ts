import { orNothing } from '#core/network/index.ts'
import { birthDateOf } from '#data/birth-date.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { AccountRefusedError, type UserAccounts } from '#data/customer/user-accounts.ts'
import { type BirthDateEntry, entryOf, formatBirthDate, isoBirthDate } from './birth-date-entry.ts'

interface Details {
  readonly name: string
  readonly birthDate: BirthDateEntry
}

/** Brings what customers have told about themselves into their account. What they left open stays as it was. */
export async function keepDetails(
  { name, birthDate }: Details,
  user: StoredUser,
  accounts: Pick<UserAccounts, 'fetchCurrentUser' | 'updateUser'>,
) {
  const stored = await user.getStoredUser()
  if (!stored) return
  const date = formatBirthDate(birthDate)
  const changes = {
    ...(name && name !== stored.firstName && { firstName: name }),
    ...(date && date !== formatBirthDate(entryOf(birthDateOf(stored))) && { birthDate: isoBirthDate(birthDate) }),
  }
  if (Object.keys(changes).length === 0) return
  const update = async () => {
    const account = await accounts.fetchCurrentUser()
    // Somebody else may have signed in meanwhile.
    return account.id === stored.id ? accounts.updateUser(account.with(changes)) : undefined
  }
  // The matches are there without it.
  const account = await orNothing(update()).catch((error) => {
    if (!(error instanceof AccountRefusedError)) throw error
  })
  if (account) await user.change(stored.id, () => account)
}
