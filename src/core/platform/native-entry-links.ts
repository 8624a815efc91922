import type { AppPlugin } from '@capacitor/app'
import type { EntryLinks } from './phone.ts'
import { remember } from './remember.ts'
import { isFirstInRun } from './run.ts'
import { subscription } from './subscription.ts'

type Load = () => Promise<{ readonly App: Pick<AppPlugin, 'getLaunchUrl' | 'addListener'> }>

/** The phone hands the link that started the app over a second time, to the first who listens. Here it counts once. */
export function nativeEntryLinks(load: Load): EntryLinks {
  let mayRepeat = true
  const launchLink = remember(async () => {
    const { App } = await load()
    // The phone would also tell it to a document that is loaded anew, and the next customer would be led there.
    return isFirstInRun('launch link') ? ((await App.getLaunchUrl())?.url ?? null) : null
  })

  return {
    launchLink,
    listen: (listener) =>
      subscription(async () => {
        const { App } = await load()
        const launched = await launchLink()
        const hear = ({ url }: { url: string }) => {
          const isRepeated = mayRepeat && url === launched
          mayRepeat = false
          if (!isRepeated) listener(url)
        }
        return [await App.addListener('appUrlOpen', hear)]
      }),
  }
}
