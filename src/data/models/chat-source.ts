import type { PlatformName } from '#core/platform/index.ts'
import { enumeration, type ValueOf } from '#core/values/index.ts'

/** Where a chat was started from, with the numbers that the marketplace tracks it by. */
export const ChatSource = enumeration('ChatSource', {
  categoryListings: { android: '225', others: '218' },
  searchListings: { android: '226', others: '221' },
  favorites: { android: '227', others: '220' },
  listingDetails: { android: '228', others: '219' },
  arrangedChat: { android: '229', others: '222' },
  bestMatch: { android: '230', others: '223' },
  mail: { android: '245', others: '244' },
  chatTranscript: { android: '231', others: '233' },
  other: { android: '232', others: '224' },
})
export type ChatSource = ValueOf<typeof ChatSource>

/** The number of a source on a platform: `webTrackOf(ChatSource.of('mail'), phone.name)`. */
export const webTrackOf = (source: { android: string; others: string }, platform: PlatformName) =>
  platform === 'android' ? source.android : source.others
