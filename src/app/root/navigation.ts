import { followInBrowser, type Page, PageStack } from '#core/navigation/index.ts'
import { phone } from '#core/platform/index.ts'
import { routes } from '../routes/index.ts'

/** The phone's back button leaves the app from here. From any other last page it leads home, as the page's own one does. */
const firstPages = ['splashScreen', 'onboarding', 'home']

/** Opens the pages of the browser's address. */
export function openNavigation(): PageStack {
  const navigation = new PageStack(routes, 'home')
  followInBrowser(navigation)
  const leave = () =>
    firstPages.includes(navigation.top.name) ? phone.backButton.leaveApp() : navigation.goBackOrHome()
  phone.backButton.listen(() => void navigation.back(leave))
  return navigation
}

/** Tells the route's name of the page on top, now and whenever another one comes there. */
export function followScreens(navigation: PageStack, tell: (name: string) => void) {
  let shown: Page | undefined
  const look = () => {
    if (navigation.top === shown) return
    shown = navigation.top
    tell(shown.name)
  }
  navigation.listen(look)
  look()
}
