import type { Phone } from '#core/platform/index.ts'
import type { ProviderPage } from './provider-page.ts'

/** What the phone shows outside the app, and what leads back from there. */
export const nativeProviderPage = (phone: Phone): ProviderPage =>
  phone.name === 'ios' ? signInPage : browserPage(phone)

/** iPhones have a page for just this. Their browser would leave customers where the provider leads them. */
const signInPage: ProviderPage = {
  async visit(address, redirectUrl) {
    const [{ SignInPage }, url] = await Promise.all([import('#core/platform/own-plugins.ts'), address])
    return (await SignInPage.visit({ url, redirectUrl })).answer ?? null
  },
}

/** Android's browser, which the provider leaves by a link that opens the app. It then closes by itself. */
const browserPage = ({ entryLinks, lifeCycle }: Phone): ProviderPage => ({
  async visit(address, redirectUrl) {
    const [{ Browser }, url] = await Promise.all([import('@capacitor/browser'), address])
    let answer = (_: string | null) => {}
    const answered = new Promise<string | null>((resolve) => {
      answer = resolve
    })
    // It may have closed before the link arrives.
    const giveUp = () => void setTimeout(() => answer(null), 1000)
    const releases = [
      entryLinks.listen((link) => link.startsWith(redirectUrl) && answer(link)),
      // Whatever else leads back to the app, such as a push message, closes the browser without a word.
      lifeCycle.listen((state) => state === 'resumed' && giveUp()),
    ]
    const closing = await Browser.addListener('browserFinished', giveUp)
    try {
      await Browser.open({ url })
      return await answered
    } finally {
      for (const release of releases) release()
      await closing.remove()
    }
  },
})
