import { services } from '#core/locator/service-locator.ts'
import type { PageStack } from '#core/navigation/index.ts'
import { openOutside } from '#core/platform/index.ts'
import { deepLinkRouter } from './deep-link-router.ts'

/** Opens a link that was tapped inside the app's content: a page of the app, or else a web page outside of it. */
export async function followContentLink(link: string, navigation: PageStack, { opensUnknown = true } = {}) {
  const place = await services.get(deepLinkRouter).resolveInContentLink(link)
  if (place && !place.useWebView) navigation.goToLocation(place.target)
  else if (place || opensUnknown) openOutside(link)
}
