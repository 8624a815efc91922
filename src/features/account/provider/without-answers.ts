import type { EntryLinks } from '#core/platform/index.ts'

/** The links that are meant for the whole app: a provider's answer holds a code, and nobody else may see it. */
export const withoutAnswers = (entryLinks: EntryLinks, redirectUrl: string): EntryLinks => ({
  async launchLink() {
    const link = await entryLinks.launchLink()
    return link?.startsWith(redirectUrl) ? null : link
  },
  listen: (listener) => entryLinks.listen((link) => void (link.startsWith(redirectUrl) || listener(link))),
})
