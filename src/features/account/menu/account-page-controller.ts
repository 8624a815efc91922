import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, latest, OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { failureOf, orNothing, reportFault } from '#core/network/index.ts'
import { within } from '#core/timing/index.ts'
import { flag, masked, optional, record, text } from '#core/values/index.ts'
import type { CustomerBalance } from '#data/customer/customer-balance.ts'
import type { LoyaltyProgramme } from '#data/customer/loyalty-programme.ts'
import type { PaymentMethods } from '#data/customer/payment-methods.ts'
import type { Phones } from '#data/customer/phones.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { UserAccounts } from '#data/customer/user-accounts.ts'
import type { UserAccount } from '#data/models/account.ts'
import type { PhoneNumber } from '#data/models/phones.ts'
import type { InboxRepository } from '#features/messages/index.ts'
import type { LogOut } from '../session/log-out.ts'

/** Who the customer is, as the page begins with it. */
export class AccountHeaderRecord extends record('AccountHeaderRecord', {
  name: text,
  email: text,
  /** Of the primary phone, such as "+1 202-555-0101". */
  phone: optional(text),
  pin: optional(masked(text)),
  birthDate: optional(text),
  isSocialLogin: flag,
}) {}

interface AccountPageState {
  readonly header: AccountHeaderRecord | null
  /** The marketplace offers the customer its loyalty programme. */
  readonly hasRewards: boolean
  readonly isLoading: boolean
  readonly hasBalanceFailed: boolean
  /** Whoever has nothing to pay with adds that first. */
  readonly wayToFunds?: OneShot<'addFunds' | 'paymentMethod'>
  readonly failure?: OneShot<unknown>
  /** The page has just been opened and looked at: the time for a question, before the customer does anything. */
  readonly settled?: OneShot<true>
}

const fromAccount = { screen: 'account' }

/** What is reported of the ways that lead on from here, by the names of the pages. */
const clicks = {
  updateAccount: [['Update Account Clicked']],
  transaction: [['Transaction History Clicked']],
  rewards: [['Vixo Rewards Clicked', fromAccount]],
  notificationsAndOffers: [
    ['Notification & Offers Clicked'],
    ['Mobile Inbox - Screen Viewed'],
    ['Notifications Clicked', fromAccount],
  ],
  myOffers: [['Offers Page Viewed', fromAccount]],
  feedbackCenter: [['Feedback Center Clicked']],
  arrangeConversationList: [['Arranged Conversations Clicked']],
  mail: [['Vixo Mail Clicked', { screen: 'Account' }]],
  chatTranscript: [['Chat Transcripts Clicked']],
  settings: [['Settings Clicked']],
  helpAndFeedback: [['Help & Feedback Clicked']],
} as const satisfies Record<string, readonly Parameters<Analytics['trackEvent']>[]>

export type PageBehind = keyof typeof clicks

type AccountPageEvent =
  | { type: 'opened' }
  | { type: 'load' }
  | { type: 'pageTapped'; page: PageBehind }
  | { type: 'addFundsTapped' }
  | { type: 'logOutTapped' }
  | { type: 'logOutCancelled' }
  | { type: 'logOutConfirmed' }
  | { type: 'customerChanged'; customer: UserAccount }

/** What the page showed last: the next one begins with it. */
export class AccountPageMemory {
  seen?: Pick<AccountPageState, 'header' | 'hasRewards'>
}

interface Services {
  readonly memory: AccountPageMemory
  readonly user: StoredUser
  readonly accounts: Pick<UserAccounts, 'refreshCurrentUser' | 'listen'>
  readonly phones: Pick<Phones, 'fetchPrimaryPhone'>
  readonly balance: Pick<CustomerBalance, 'refresh'>
  readonly loyalty: Pick<LoyaltyProgramme, 'isLoyaltyEnabled'>
  readonly payment: Pick<PaymentMethods, 'hasPaymentMethods'>
  readonly inbox: Pick<InboxRepository, 'refresh'>
  readonly logOut: Pick<LogOut, 'logOut'>
  readonly analytics: Analytics
  readonly clock: Clock
}

/** Tells why a log-out has failed, also when its page is gone. */
type LogOutFailed = (failure: unknown) => void

/** Rows that came later would move the others under the customer's finger. */
const patience = 1_500

/** Begins all that is the customer's own, and lets them leave. */
export class AccountPageController extends ScreenController<AccountPageEvent, AccountPageState> {
  constructor(services: Services, logOutFailed: LogOutFailed) {
    const { seen } = services.memory
    super({ header: null, hasRewards: false, ...seen, isLoading: !seen, hasBalanceFailed: false }, services.clock)
    const { memory, user, accounts, phones, balance, loyalty, payment, inbox, logOut, analytics, clock } = services
    const withHeader = (changes: Partial<AccountHeaderRecord>) => ({ header: this.state.header?.with(changes) ?? null })
    // As it was found last. The page shows it where it has a place for it.
    let hasRewards = !!seen?.hasRewards

    this.handle({
      opened: async (_, emit) => {
        analytics.trackEvent('Account Page Viewed')
        await within(patience, this.handled({ type: 'load' }), clock)
        if (!seen) emit.with({ isLoading: false })
        emit.with({ settled: signal() })
      },

      load: latest(async (_, emit) => {
        const customer = await user.getStoredUser()
        if (!customer) return
        // What came too late the last time has its place now.
        emit.with({ header: headerOf(customer, this.state.header), hasRewards, hasBalanceFailed: false })
        // Side by side: what fails leaves its place as it was, and the others right.
        await Promise.all([
          orNothing(accounts.refreshCurrentUser(customer.id)).then(async (account) => {
            if (!account) return
            emit.with(withHeader({ pin: account.pin }))
            await user.renew(customer, account)
          }),
          orNothing(phones.fetchPrimaryPhone()).then(async (phone) => {
            if (phone !== undefined) emit.with(withHeader({ phone: phone && (await written(phone)) }))
          }),
          orNothing(loyalty.isLoyaltyEnabled()).then((found = hasRewards) => {
            hasRewards = found
            if (this.state.isLoading) emit.with({ hasRewards })
          }),
          orNothing(balance.refresh()).then((found) => emit.with({ hasBalanceFailed: found?.monetary == null })),
          inbox.refresh(),
        ])
        memory.seen = { header: this.state.header, hasRewards }
      }),
      customerChanged: ({ customer }, emit) => emit.with({ header: headerOf(customer, this.state.header) }),

      pageTapped: ({ page }) => {
        for (const click of clicks[page]) analytics.trackEvent(...(click as Parameters<Analytics['trackEvent']>))
      },
      addFundsTapped: whenIdle(async (_, emit) => {
        emit.with({ isLoading: true })
        try {
          const canPay = await payment.hasPaymentMethods()
          analytics.trackEvent(canPay ? 'Add Funds Clicked' : 'Add Payment Page Viewed', fromAccount)
          emit.with({ isLoading: false, wayToFunds: new OneShot(canPay ? 'addFunds' : 'paymentMethod') })
        } catch (error) {
          emit.with({ isLoading: false, failure: failureOf(error) })
        }
      }),

      logOutTapped: () => analytics.trackEvent('Log Out Clicked'),
      logOutCancelled: () => analytics.trackEvent('Log Out Cancel Clicked'),
      logOutConfirmed: whenIdle(async (_, emit) => {
        emit.with({ isLoading: true })
        analytics.trackEvent('Log Out Confirmation Clicked')
        try {
          await logOut.logOut()
        } catch (error) {
          reportFault(error)
          logOutFailed(error)
        }
        emit.with({ isLoading: false })
      }),
    })
    // They may have come back here while it was being saved.
    this.lifetime.onClose(accounts.listen(() => this.add({ type: 'load' })))
    this.lifetime.onClose(user.listen((customer) => customer && this.add({ type: 'customerChanged', customer })))
  }
}

/** How countries write their numbers is too much to wait for with the page, or to do without the number for. */
async function written({ number, countryCode }: PhoneNumber) {
  if (!number) return null
  const dialCode = countryCode ?? '1'
  try {
    return (await import('#ui/fields/phone-numbers.ts')).displayPhone(number, dialCode)
  } catch {
    return `+${dialCode} ${number}`
  }
}

/** The phone and the PIN aren't kept on the device: they stay as they are until the marketplace tells them anew. */
function headerOf(customer: UserAccount, before: AccountHeaderRecord | null) {
  const { firstName, lastName, username, name, email, birthDate, isSocialLogin } = customer
  const wholeName = `${firstName ?? ''} ${lastName ?? ''}`.trim()
  return new AccountHeaderRecord({
    name: wholeName || username || name || '',
    email: email ?? '',
    phone: before?.phone,
    pin: before?.pin,
    birthDate,
    isSocialLogin: isSocialLogin === true,
  })
}

export const accountPageMemory = new Token<AccountPageMemory>('AccountPageMemory')
export const accountPageController = new Token<AccountPageController, [failed: LogOutFailed]>('AccountPageController')
