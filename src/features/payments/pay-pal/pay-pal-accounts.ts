import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, ApiError, InvalidReplyError, path, RefusedError } from '#core/network/index.ts'
import { type PlatformName, platformAppType } from '#core/platform/index.ts'
import { record, text } from '#core/values/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { CardValidationResult } from '#data/models/cards.ts'
import type { OfferBanner } from '#data/models/offers.ts'
import {
  PayPalAccount,
  PayPalAccountRequest,
  PayPalToken,
  PayPalTokenRequest,
  PayPalTokenResponse,
} from '#data/models/pay-pal.ts'
import type { MethodChanges } from '../methods/method-changes.ts'

/** A visit to PayPal. Being a model, it is gone after a reload, and its token with it. */
class PayPalCheckout extends record('PayPalCheckout', { url: text, returnUrl: text, cancelUrl: text }) {}

/** PayPal, or the marketplace, says why an account can't be stored. */
export class PayPalRefusedError extends RefusedError {}

interface Services {
  readonly api: ApiClient
  readonly user: Pick<StoredUser, 'getStoredUserId'>
  readonly changes: Pick<MethodChanges, 'add'>
  readonly platform: PlatformName
  /** The address of PayPal's page, up to the token. */
  readonly page: string
  /** The web site to which PayPal leads back. */
  readonly ownSite: string
}

/** The customer's PayPal account, which the app may charge once they have agreed there. */
export class PayPalAccounts {
  constructor(private readonly services: Services) {}

  async openCheckout(): Promise<PayPalCheckout> {
    const { api, user, page, ownSite } = this.services
    const returnUrl = new URL('/paypal/return', ownSite).href
    const cancelUrl = new URL('/paypal/cancel', ownSite).href
    const request = new PayPalToken({ userId: await user.getStoredUserId(), returnUrl, cancelUrl })
    const reply = await api.post(
      'paypal-express-checkout/token',
      PayPalTokenRequest.write(request),
      PayPalTokenResponse,
      { isRepeatable: true },
    )
    if (!reply.token) throw new InvalidReplyError(200, 'PayPal has no token for this customer.')
    return new PayPalCheckout({
      url: page + encodeURIComponent(reply.token),
      returnUrl: reply.returnUrl ?? returnUrl,
      cancelUrl: reply.cancelUrl ?? cancelUrl,
    })
  }

  /** Answers as `MethodChanges.add` does. */
  save(token: string): Promise<OfferBanner | null> {
    const { api, user, changes, platform } = this.services
    const eventSource = platformAppType(platform)
    return changes.add('paypal', async () => {
      const account = new PayPalAccount({ paypalExpressCheckoutToken: token, eventSource })
      const address = path`users/${await user.getStoredUserId()}/payment-methods`
      await api.post(address, PayPalAccountRequest.write(account)).catch((error) => {
        const refusal = error instanceof ApiError ? error.read(CardValidationResult) : undefined
        const reason = refusal?.errors?.get('generic-error')?.[0]
        throw reason ? new PayPalRefusedError(reason) : error
      })
    })
  }
}

export const payPalAccounts = new Token<PayPalAccounts>('PayPalAccounts')
