import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient, path } from '#core/network/index.ts'
import { phone } from '#core/platform/index.ts'
import { offers } from '#data/customer/offers.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { PaymentMethodsResponse } from '#data/models/payment-methods.ts'
import { favorites } from '../listings/favorites.ts'
import { listings } from '../listings/listings.ts'
import { availabilityChannelManager } from '../live/availability-channel-manager.ts'
import { AdvisorDetailController, advisorDetailController } from './advisor-detail-controller.ts'
import { ListingReviewsController, listingReviewsController } from './listing-reviews-controller.ts'

export function registerAdvisorProfile(services: ServiceLocator) {
  const hasPaymentMethods = async () => {
    const id = await services.get(storedUser).getStoredUserId()
    const reply = await services.get(apiClient).get(path`users/${id}/payment-methods`, PaymentMethodsResponse)
    return reply.paymentMethods.length > 0
  }
  services.factory(advisorDetailController, (listing) => {
    const all = {
      listings: services.get(listings),
      favorites: services.get(favorites),
      offers: services.get(offers),
      channels: services.get(availabilityChannelManager),
      user: services.get(storedUser),
      analytics: services.get(analytics),
      platform: phone.name,
      hasPaymentMethods,
    }
    return new AdvisorDetailController(all, listing)
  })
  services.factory(listingReviewsController, ({ id }) => new ListingReviewsController(services.get(listings), id))
}
