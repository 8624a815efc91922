import { formatDateTime } from '#core/values/format-date-time.ts'
import { type DateTime, equal } from '#core/values/index.ts'
import { birthDateOf } from '#data/birth-date.ts'
import type { UserAccount } from '#data/models/account.ts'

/** What customers change about themselves, besides their phone. Nothing given is an empty text. */
export interface PersonalData {
  readonly userName: string
  readonly firstName: string
  readonly lastName: string
  readonly pin: string
  readonly birthDate: DateTime | null
}
export type PersonalText = Exclude<keyof PersonalData, 'birthDate'>

export const noData: PersonalData = { userName: '', firstName: '', lastName: '', pin: '', birthDate: null }

export const personalDataOf = (account: UserAccount): PersonalData => ({
  userName: account.username ?? '',
  firstName: account.firstName ?? '',
  lastName: account.lastName ?? '',
  pin: account.pin ?? '',
  birthDate: birthDateOf(account),
})

/** The account with what was changed: everything else goes back as it has come. */
export function withChanges(account: UserAccount, before: PersonalData, now: PersonalData): UserAccount {
  const changed = <Key extends keyof PersonalData>(key: Key) => (equal(before[key], now[key]) ? undefined : now[key])
  const birthDate = changed('birthDate')
  return account.with({
    username: changed('userName'),
    firstName: changed('firstName'),
    lastName: changed('lastName'),
    pin: changed('pin'),
    birthDate: birthDate && formatDateTime(birthDate, "yyyy-MM-dd'T'HH:mm:ss"),
  })
}

/** What is wrong with a name that the customer has changed. The one that they have may be older than the rule. */
export function userNameProblem(text: string, before: string) {
  const name = text.trim()
  if (name === before.trim()) return null
  if (!name) return 'Username cannot be empty'
  return /^[a-zA-Z0-9 ]+$/.test(name) ? null : 'Invalid User name'
}

export const pinProblem = (pin: string, before: string) =>
  pin === before || /^\d{4}$/.test(pin) ? null : 'Must be 4 digits'
