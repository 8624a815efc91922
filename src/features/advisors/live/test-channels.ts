import type { RTAdvisorAvailability } from '#data/models/advisor-availability.ts'
import type { Listing } from '#data/models/listing.ts'
import type { AvailabilityChannelManager, AvailabilityWatcher } from './availability-channel-manager.ts'

/** Tells whom one screen follows, and lets the test say that they come and go. */
export class TestChannels {
  followed: readonly Listing[] = []
  tell!: (change: RTAdvisorAvailability) => void

  readonly createWatcher: AvailabilityChannelManager['createWatcher'] = (onChange) => {
    this.tell = onChange
    const watchListingsAvailability = (listings: readonly Listing[]) => {
      this.followed = listings
    }
    const stop = () => watchListingsAvailability([])
    return { watchListingsAvailability, stop, close: stop } as AvailabilityWatcher
  }
}
