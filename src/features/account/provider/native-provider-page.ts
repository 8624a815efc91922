import { type EntryLinks, phone } from '#core/platform/index.ts'
import type { ProviderPage } from './provider-page.ts'

/** The system's browser, which the provider leaves by a link that opens the app. */
export const nativeProviderPage = (entryLinks: EntryLinks): ProviderPage => ({
  async visit(address, redirectUrl) {
    const [{ Browser }, url] = await Promise.all([import('@capacitor/browser'), address])
    let answer = (_: string | null) => {}
    const answered = new Promise<string | null>((resolve) => {
      answer = resolve
    })
    const release = entryLinks.listen((link) => link.startsWith(redirectUrl) && answer(link))
    // The browser also closes on the way back to the app, and may say so before the link arrives.
    const closing = await Browser.addListener('browserFinished', () => setTimeout(() => answer(null), 1000))
    try {
      await Browser.open({ url })
      return await answered
    } finally {
      release()
      await closing.remove()
      // Android's has closed by itself, and might open the page once more.
      if (phone.name === 'ios') await Browser.close().catch(() => {})
    }
  },
})

/** The links that are meant for the whole app: a provider's answer holds a code, and nobody else may see it. */
export const withoutAnswers = (entryLinks: EntryLinks, redirectUrl: string): EntryLinks => ({
  async launchLink() {
    const link = await entryLinks.launchLink()
    return link?.startsWith(redirectUrl) ? null : link
  },
  listen: (listener) => entryLinks.listen((link) => void (link.startsWith(redirectUrl) || listener(link))),
})
