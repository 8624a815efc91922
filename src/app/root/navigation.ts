import { followInBrowser, type Page, PageStack } from '#core/navigation/index.ts'
import { phone } from '#core/platform/index.ts'
import { routes } from '../routes/index.ts'

/** Opens the pages of the browser's address. `onScreen` hears the route's name of each page that comes on top. */
export function openNavigation(onScreen?: (name: string) => void): PageStack {
  const navigation = new PageStack(routes, 'home')
  let shown: Page | undefined
  navigation.listen(() => {
    if (navigation.top === shown) return
    shown = navigation.top
    onScreen?.(shown.name)
  })
  followInBrowser(navigation)
  phone.backButton.listen(() => void navigation.back(phone.backButton.leaveApp))
  return navigation
}
