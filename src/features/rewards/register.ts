import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient } from '#core/network/index.ts'
import { clock } from '#core/timing/index.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import { offers } from '#data/customer/offers.ts'
import { paymentMethods } from '#data/customer/payment-methods.ts'
import { registerCustomerServices } from '#data/customer/register.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { OfferRedemptionController, offerRedemptionController } from './offer/offer-redemption-controller.ts'
import { UserOffers, userOffers } from './user-offers.ts'

/** The customer’s offers, free minutes and points. */
export function registerRewards(services: ServiceLocator) {
  services.load(registerCustomerServices)
  services.lazySingleton(userOffers, () => new UserOffers(services.get(apiClient), services.get(storedUser)))
  services.factory(offerRedemptionController, (offer, subState) => {
    const parts = {
      offers: services.get(offers),
      userOffers: services.get(userOffers),
      balance: services.get(customerBalance),
      methods: services.get(paymentMethods),
      clock: services.get(clock),
    }
    return new OfferRedemptionController(parts, offer, subState)
  })
}
