import { analytics } from '#core/analytics/index.ts'
import { quietly } from '#core/analytics/quietly.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient, orNothing } from '#core/network/index.ts'
import { pushService } from '#core/push/push-service.ts'
import { securedStore } from '#core/storage/index.ts'
import { clock } from '#core/timing/index.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import { loyalty } from '#data/customer/loyalty-programme.ts'
import { offers } from '#data/customer/offers.ts'
import { paymentMethods } from '#data/customer/payment-methods.ts'
import { registerCustomerServices } from '#data/customer/register.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { availabilityChannelManager, listings, registerAdvisorsServices } from '#features/advisors/index.ts'
import { showErrorDialog, tellAnywhere, wholeApp } from '#ui/dialogs/index.ts'
import { FreeMinutesController, freeMinutesController } from './free-minutes/free-minutes-controller.ts'
import { MyOffersController, myOffersController } from './my-offers/my-offers-controller.ts'
import { OfferRedemptionController, offerRedemptionController } from './offer/offer-redemption-controller.ts'
import { RewardsController, rewardsController } from './points/rewards-controller.ts'
import { RewardsRepository, rewardsRepository } from './points/rewards-repository.ts'
import { UserOffers, userOffers } from './user-offers.ts'

/** It may be said long after the customer has asked for the reward. */
const notRedeemed = 'Your reward wasn’t redeemed, and you still have your points. Please try again later.'

/** The customer’s offers, free minutes and points. */
export function registerRewards(services: ServiceLocator) {
  services.load(registerCustomerServices)
  services.load(registerAdvisorsServices)
  services.lazySingleton(userOffers, () => {
    const [user, gifts] = [services.get(storedUser), services.get(offers)]
    return new UserOffers(services.get(apiClient), user, gifts, services.get(clock))
  })
  services.factory(offerRedemptionController, (offer, subState) => {
    const parts = {
      offers: services.get(offers),
      userOffers: services.get(userOffers),
      balance: services.get(customerBalance),
      methods: services.get(paymentMethods),
      clock: services.get(clock),
      showFailure: tellAnywhere('Your offer couldn’t be redeemed. Please try again later.'),
    }
    return new OfferRedemptionController(parts, offer, subState)
  })
  services.factory(myOffersController, () => {
    return new MyOffersController({
      analytics: services.get(analytics),
      userOffers: services.get(userOffers),
      offers: services.get(offers),
      channels: services.get(availabilityChannelManager),
      clock: services.get(clock),
    })
  })
  services.factory(freeMinutesController, () => {
    return new FreeMinutesController({
      offers: services.get(offers),
      balance: services.get(customerBalance),
      listings: services.get(listings),
    })
  })
  services.lazySingleton(rewardsRepository, () => {
    const [api, user, store] = [services.get(apiClient), services.get(storedUser), services.get(securedStore)]
    return new RewardsRepository(api, user, store, services.get(clock), () => {
      services.get(loyalty).tellChange()
      // Some rewards are money.
      void orNothing(services.get(customerBalance).refresh())
    })
  })
  services.factory(rewardsController, () => {
    const programme = services.get(loyalty)
    const reportPush = () =>
      quietly('reportPushEnabled', async () => {
        if ((await services.get(pushService).authorizationStatus()) === 'authorized')
          await programme.reportPushEnabled()
      })
    return new RewardsController({
      loyalty: programme,
      rewards: services.get(rewardsRepository),
      analytics: services.get(analytics),
      reportPush,
      tellRefusal: () => void showErrorDialog(wholeApp, notRedeemed),
    })
  })
}
