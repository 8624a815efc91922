import type { PlatformName } from './phone.ts'

/** What the marketplace calls this app, as the source of an event. */
export const platformAppType = (platform: PlatformName) =>
  ({ android: 'AndroidApp', ios: 'IosApp', unknown: 'Unknown' })[platform]
