import type { Page, PageStack } from '#core/navigation/index.ts'

const belongsToSignIn = ({ route }: Page) => route.path.startsWith('/auth')

/**
 * Closes all the pages of signing in that `page` is one of, and whatever lies above them. The page that asked for a
 * customer comes back to light and hears whether it has got one. Where no page has asked, home opens.
 */
export function closeSignIn(navigation: PageStack, page: Page, isSignedIn: boolean) {
  const { pages } = navigation
  const place = pages.indexOf(page)
  if (place < 0) return
  const first = pages.findLastIndex((other, i) => i < place && !belongsToSignIn(other)) + 1
  // From below, so that none of them is uncovered on the way.
  for (const open of pages.slice(first)) open.pop(isSignedIn || undefined)
}

/** The customer gives up signing in, and is back where they were; at home, where no page has asked for them. */
export function leaveSignIn(navigation: PageStack, page: Page) {
  const { returnRoute } = (page.extra ?? {}) as { returnRoute?: string }
  if (returnRoute) closeSignIn(navigation, page, false)
  else navigation.navigateToRoute('home')
}
