import { type ApiClient, path } from '#core/network/index.ts'
import type { PlatformName } from '#core/platform/index.ts'
import { Balance } from '#data/models/funds.ts'
import { AddFundsRequest, AdditionalFundsInfo } from '#data/models/top-ups.ts'
import type { Payment } from './payment.ts'

interface Proofs {
  /** Some accounts have to give their card's security code. */
  readonly cvvCode?: string
  /** The card processor's name for this device. */
  readonly checkoutComDeviceId: string | null
}

/** Charges a stored card or PayPal account. The answer is the new balance. */
export function chargeAccount(
  api: ApiClient,
  platform: PlatformName,
  userId: number,
  payment: Payment,
  proofs: Proofs,
) {
  const { method, amount, source, rechargeMethod, minutes, offer } = payment
  const request = new AddFundsRequest({
    amount,
    userAccountId: method.id,
    eventSource: platform,
    offerId: offer?.offer.id,
    additionalFundsInfo: new AdditionalFundsInfo({
      priceBucketMinutes: minutes === null ? null : String(Math.trunc(minutes)),
      source,
      rechargeMethod,
    }),
    ...proofs,
  })
  return api.post(path`users/${userId}/balance`, request)
}

/** The answer to a payment is the new balance. */
export function readBalance(body: unknown): Balance | null {
  try {
    const balance = Balance.fromJson(body)
    return balance.monetary === null ? null : balance
  } catch {
    return null
  }
}
