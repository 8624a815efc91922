import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, path } from '#core/network/index.ts'
import type { PaymentPlugins } from '#core/platform/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { type PaymentMethod, PaymentMethodsResponse } from '#data/models/payment-methods.ts'

interface WalletChoice {
  /** Conversations by phone can't be paid with the wallet. It is among the methods unless this is false. */
  readonly includeWallet?: boolean
}

interface Choice extends WalletChoice {
  /** This one of several wallets comes first. */
  readonly preferredWallet?: PaymentMethod
}

/** The phone's own wallet. */
export const isWallet = (method?: PaymentMethod | null) => method?.chargeAccountType === 'applePay'

/** What the signed-in customer can pay with. */
export class PaymentMethods {
  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
    private readonly wallet: Pick<PaymentPlugins['wallet'], 'userCanPay'>,
    private readonly walletSettings: unknown,
  ) {}

  async fetchPaymentMethods(choice: Choice = {}): Promise<readonly PaymentMethod[]> {
    const { includeWallet = true, preferredWallet } = choice
    const [methods, hasWallet] = await Promise.all([this.#fetchStored(), includeWallet && this.canPayWithWallet()])
    if (!hasWallet) return methods.filter((method) => !isWallet(method))
    const preferred = methods.find((method) => isWallet(method) && method.id === preferredWallet?.id)
    return preferred ? [preferred, ...methods.filter((method) => method !== preferred)] : methods
  }

  /** The one that pays if the customer chooses none. */
  async fetchPrimaryMethod(choice?: WalletChoice): Promise<PaymentMethod | null> {
    return primaryAmong(await this.fetchPaymentMethods(choice))
  }

  /** A stored wallet counts only where the customer can pay with it. */
  async hasPaymentMethods(): Promise<boolean> {
    const methods = await this.#fetchStored()
    return methods.some((method) => !isWallet(method)) || (methods.length > 0 && (await this.canPayWithWallet()))
  }

  /** Both the phone and the customer's account have to allow it. */
  async canPayWithWallet(): Promise<boolean> {
    const [phone, user] = await Promise.all([
      // A phone that doesn't answer has none.
      this.wallet.userCanPay({ settings: this.walletSettings }).catch(() => ({ canPay: false })),
      this.user.getStoredUser(),
    ])
    return phone.canPay && user?.isApplePayEnabled === true
  }

  async #fetchStored() {
    const id = await this.user.getStoredUserId()
    return (await this.api.get(path`users/${id}/payment-methods`, PaymentMethodsResponse)).paymentMethods
  }
}

export const primaryAmong = (methods: readonly PaymentMethod[]): PaymentMethod | null =>
  methods.find((method) => method.isPrimary && isWallet(method)) ??
  methods.find(({ isPrimary }) => isPrimary) ??
  methods[0] ??
  null

export const paymentMethods = new Token<PaymentMethods>('PaymentMethods')
