import { followInBrowser, type Page, PageStack } from '#core/navigation/index.ts'
import { phone } from '#core/platform/index.ts'
import { routes } from '../routes/index.ts'

/** Opens the pages of the browser's address. */
export function openNavigation(): PageStack {
  const navigation = new PageStack(routes, 'home')
  followInBrowser(navigation)
  phone.backButton.listen(() => void navigation.back(phone.backButton.leaveApp))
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
