import type { Page, PageStack } from '#core/navigation/index.ts'
import { closeSignIn } from '../arrival/close-sign-in.ts'

/** The customer gives up signing in, and is back where they were; or at home, where that was a page for customers. */
export function leaveSignIn(navigation: PageStack, page: Page) {
  const { returnRoute } = (page.extra ?? {}) as { returnRoute?: string }
  if (returnRoute) closeSignIn(navigation, page, false)
  else navigation.navigateToRoute('home')
}
