import type { Page, PageStack } from '#core/navigation/index.ts'

/**
 * Calls `onDone` once, as soon as the customer is back on the page that this one was opened from. The pages between may
 * take each other's place as often as they like. If that page has gone by then, nobody is told.
 */
export function tellWhenBack(navigation: PageStack, page: Page, onDone: () => void) {
  const origin = navigation.pages[navigation.pages.indexOf(page) - 1]
  if (!origin) return
  const stop = navigation.listen(() => {
    if (origin.isOpen && navigation.top !== origin) return
    stop()
    if (origin.isOpen) onDone()
  })
}
