import { latest, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, path } from '#core/network/index.ts'
import type { PaymentMethods } from '#data/customer/payment-methods.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { Mailbox } from '#data/models/mail.ts'
import { UserPhones } from '#data/models/phones.ts'

/** Null isn't known yet. */
interface AccountAttentionState {
  readonly unreadMails: number | null
  /** No text messages reach the customer's primary phone. */
  readonly isPhoneSilent: boolean | null
  /** The same, also where there is no primary phone. */
  readonly getsNoTexts: boolean | null
  readonly hasNothingToPayWith: boolean | null
}

const nothing: AccountAttentionState = {
  unreadMails: null,
  isPhoneSilent: null,
  getsNoTexts: null,
  hasNothingToPayWith: null,
}

export const needsAttention = ({ unreadMails, isPhoneSilent, hasNothingToPayWith }: AccountAttentionState) =>
  !!unreadMails || !!isPhoneSilent || !!hasNothingToPayWith

type AccountAttentionEvent =
  | { type: 'refresh' }
  /** The primary phone is another one, or gets text messages or none any more. */
  | { type: 'phoneSaved'; getsTexts: boolean }
  /** Whoever shows the customer's mail has counted it anyway. */
  | { type: 'mailsCounted'; unreadMails: number }

/** What in the account waits for the customer. Whoever changes any of it sends `refresh`. */
export class AccountAttentionController extends ScreenController<AccountAttentionEvent, AccountAttentionState> {
  constructor(api: ApiClient, customer: StoredUser, payment: Pick<PaymentMethods, 'hasPaymentMethods'>) {
    super(nothing)
    // Of two counts that are under way the newer one holds.
    let counts = 0
    this.handle({
      refresh: latest(async (_, emit) => {
        const user = await customer.getStoredUser()
        if (!user) return emit(nothing)
        const find = (part: Promise<Partial<AccountAttentionState>>) => part.then((found) => emit.with({ ...found }))
        const count = ++counts
        // What can't be loaded stays as it was: no answer isn't an empty list.
        await Promise.allSettled([
          find(
            api.get(path`mail/status`, Mailbox).then(({ unreadMails }) => (count === counts ? { unreadMails } : {})),
          ),
          find(
            api.get(path`users/${user.id}/phones`, UserPhones).then((phones) => {
              const getsTexts = phones?.find(({ isPrimary }) => isPrimary)?.isSmsNotificationEnabled
              return { isPhoneSilent: getsTexts === false, getsNoTexts: getsTexts !== true }
            }),
          ),
          find(payment.hasPaymentMethods().then((canPay) => ({ hasNothingToPayWith: !canPay }))),
        ])
      }),
      phoneSaved: ({ getsTexts }, emit) => {
        emit.with({ isPhoneSilent: !getsTexts, getsNoTexts: !getsTexts })
        // An answer that is under way may be older.
        this.add({ type: 'refresh' })
      },
      mailsCounted: ({ unreadMails }, emit) => {
        counts++
        emit.with({ unreadMails })
      },
    })
  }
}

export const accountAttentionController = new Token<AccountAttentionController>('AccountAttentionController')
