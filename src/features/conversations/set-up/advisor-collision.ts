import type { Analytics } from '#core/analytics/index.ts'
import { reportFault } from '#core/network/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { AdvisorAvailabilities } from '#data/models/advisor-availability.ts'
import type { Listing } from '#data/models/listing.ts'
import type { Listings } from '#features/advisors/index.ts'

interface Services {
  readonly listings: Listings
  readonly user: StoredUser
  readonly analytics: Analytics
}

/** Reports a customer who sets up a conversation with an advisor who is taken already. It changes nothing for them. */
export async function reportCollision({ listings, user, analytics }: Services, listing: Listing, isChat: boolean) {
  const customer = await user.getStoredUser()
  const advisorId = listing.advisor?.id
  if (!customer || !advisorId) return
  try {
    const [availabilities, isBusy] = await Promise.all([
      listings.fetchAdvisorAvailabilities(advisorId, customer.id),
      listings.fetchAdvisorBusy(advisorId, customer.id),
    ])
    const { isAvailable, name } = isChat ? chatOf(availabilities) : callsOf(availabilities)
    if (isAvailable) return
    analytics.trackEvent(isChat ? 'Chat Collided Early' : 'Call Collided Early', {
      advisor_id: advisorId,
      listing_id: listing.id,
      is_busy: isBusy,
      availability: name.toLowerCase().replaceAll(' ', '_'),
    })
  } catch (error) {
    reportFault(error)
  }
}

const chatOf = ({ advisorChatAvailability: { availability } }: AdvisorAvailabilities) => ({
  isAvailable: availability === 'Available',
  name: availability,
})

function callsOf({ advisorCallAvailability }: AdvisorAvailabilities) {
  const { currentCallAvailabilityId, callAvailabilities } = advisorCallAvailability
  const current = callAvailabilities?.find(({ availabilityId }) => availabilityId === currentCallAvailabilityId)
  const takesCalls = callAvailabilities?.find(({ name }) => name === 'Taking Calls')
  return {
    isAvailable: takesCalls?.availabilityId === currentCallAvailabilityId,
    name: current?.name ?? 'Offline',
  }
}
