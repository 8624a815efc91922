import type { PageStack } from '#core/navigation/index.ts'

/** Done as soon as the splash screen has made way for the first page. */
export const splashGone = (navigation: PageStack) =>
  new Promise<void>((resolve) => {
    const look = () => {
      if (navigation.pages.some(({ name }) => name === 'splashScreen')) return
      release()
      resolve()
    }
    const release = navigation.listen(look)
    look()
  })
