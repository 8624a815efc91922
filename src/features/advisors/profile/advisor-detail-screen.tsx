import { useState } from 'react'
import { services } from '#core/locator/service-locator.ts'
import { useController, usePage } from '#core/navigation/index.ts'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { registerAdvisorsServices } from '../register.ts'
import { advisorDetailController } from './advisor-detail-controller.ts'
import { AdvisorDetailPage } from './advisor-detail-page.tsx'
import { listingReviewsController } from './listing-reviews-controller.ts'
import { loadOf } from './load-profile.ts'
import { registerAdvisorProfile } from './register.ts'

services.load(registerAdvisorsServices)
services.load(registerAdvisorProfile)

export default function AdvisorDetailScreen() {
  const { keyListing: listing, keySortedBy, keyCallWebtrackId, keyChatWebtrackId } = usePage('advisorDetail').extra
  const [load] = useState(() => {
    return loadOf(listing, {
      sortedBy: keySortedBy,
      callWebtrackId: keyCallWebtrackId,
      chatWebtrackId: keyChatWebtrackId,
    })
  })
  const detail = useController(advisorDetailController, listing, load)
  const reviews = useController(listingReviewsController, listing)
  return (
    <TopBarPage title="Advisor Profile">
      <AdvisorDetailPage listing={listing} load={load} detail={detail} reviews={reviews} />
    </TopBarPage>
  )
}
