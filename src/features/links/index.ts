export { type DeepLinkResult, DeepLinkRouter, deepLinkRouter, type FindListing } from './deep-link-router.ts'
export { followContentLink } from './follow-content-link.ts'
export { PushTaps, pushTaps } from './push-taps.ts'
