import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { phone } from '#core/platform/index.ts'
import { offers } from '#data/customer/offers.ts'
import { paymentMethods } from '#data/customer/payment-methods.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { favorites } from '../listings/favorites.ts'
import { listings } from '../listings/listings.ts'
import { availabilityChannelManager } from '../live/availability-channel-manager.ts'
import { AdvisorDetailController, advisorDetailController } from './advisor-detail-controller.ts'
import { ListingReviewsController, listingReviewsController } from './listing-reviews-controller.ts'

export function registerAdvisorProfile(services: ServiceLocator) {
  services.factory(advisorDetailController, (listing, firstLoad) => {
    const all = {
      listings: services.get(listings),
      favorites: services.get(favorites),
      offers: services.get(offers),
      channels: services.get(availabilityChannelManager),
      user: services.get(storedUser),
      analytics: services.get(analytics),
      platform: phone.name,
      hasPaymentMethods: () => services.get(paymentMethods).hasPaymentMethods(),
    }
    return new AdvisorDetailController(all, listing, firstLoad)
  })
  services.factory(listingReviewsController, ({ id }) => new ListingReviewsController(services.get(listings), id))
}
