import { services } from '#core/locator/service-locator.ts'
import type { Listing } from '#data/models/listing.ts'
import { type DialogOwner, openSheet } from '#ui/dialogs/index.ts'
import { registerAdvisorsServices } from '../register.ts'
import { advisorDetailController } from './advisor-detail-controller.ts'
import { AdvisorDetailPage } from './advisor-detail-page.tsx'
import { listingReviewsController } from './listing-reviews-controller.ts'
import { loadOf, type ProfileSource } from './load-profile.ts'
import { registerAdvisorProfile } from './register.ts'

services.load(registerAdvisorsServices)
services.load(registerAdvisorProfile)

interface AdvisorSheetArgs extends ProfileSource {
  readonly listing: Listing
  readonly opensAtReviews?: boolean
}

/** Shows an advisor's profile in a sheet over `page`, until the customer closes it. */
export async function openAdvisorSheet(page: DialogOwner, { listing, opensAtReviews, ...source }: AdvisorSheetArgs) {
  const load = loadOf(listing, source)
  const detail = services.get(advisorDetailController, listing, load)
  const reviews = services.get(listingReviewsController, listing)
  detail.begin()
  reviews.begin()
  await openSheet<never>(
    page,
    (close) => <AdvisorDetailPage {...{ listing, load, detail, reviews, opensAtReviews }} onClose={() => close()} />,
    { label: 'Advisor Profile' },
  )
  detail.close()
  reviews.close()
}
