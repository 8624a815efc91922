import type { PlatformName } from '#core/platform/index.ts'

/** Which video a customer watches, and where they found it. */
export interface AdvisorDetailAnalytics {
  readonly screen: string
  readonly source?: string | null
  readonly listingId: number
  readonly advisorId: number
  readonly videoUrl: string | null
}

/** The same as reports about videos tell it. */
export const videoAnalyticsProperties = (
  { screen, source, listingId, advisorId }: AdvisorDetailAnalytics,
  platform: PlatformName,
) => ({
  screen,
  platform: { properties: platform === 'unknown' ? '' : platform },
  listing_id: listingId,
  advisor_id: advisorId,
  ...(source != null && { source }),
})
