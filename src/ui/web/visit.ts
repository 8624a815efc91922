import { phone } from '#core/platform/index.ts'
import { pause } from '#core/timing/index.ts'
import { securePage } from './addresses.ts'

interface Visit {
  /** Ends the visit at this address. */
  isEnd?(address: string): boolean
  /** Ends it from here. */
  signal?: AbortSignal
}

/** Whether outside pages open in a browser of the phone, above the app. */
export const hasInAppBrowser = phone.name !== 'unknown'

/**
 * Shows a page from outside where it can't reach the app: in the phone's in-app browser, or in a new tab, which browsers
 * grant to a tap only. Answers the address that ended the visit, or nothing when the customer closed it.
 */
export async function visit(address: string, options: Visit = {}): Promise<string | undefined> {
  const url = securePage(address)
  if (!url) throw new Error('This is no secure address of a page.')
  return hasInAppBrowser ? visitInApp(url.href, options) : visitInTab(url.href, options)
}

async function visitInApp(url: string, { isEnd, signal }: Visit) {
  const { InAppBrowser, DefaultWebViewOptions } = await import('@capacitor/inappbrowser')
  let end: string | undefined
  let leave = () => {}
  const closed = new Promise<void>((resolve) => {
    leave = resolve
  })
  let opened = Promise.resolve()
  // While it is still opening, there is nothing to close yet.
  const close = () => void opened.then(() => InAppBrowser.close()).then(leave, leave)
  const handles = await Promise.all([
    InAppBrowser.addListener('browserClosed', leave),
    // Android may put the app to sleep behind the page. It then hears of the end only as the customer closes the page.
    InAppBrowser.addListener('browserPageNavigationCompleted', ({ url }) => {
      if (end || !url || !isEnd?.(url)) return
      end = url
      close()
    }),
  ])
  signal?.addEventListener('abort', close)
  try {
    if (signal?.aborted) return
    opened = InAppBrowser.openInWebView({ url, options: DefaultWebViewOptions })
    await opened
    await closed
    return end
  } finally {
    signal?.removeEventListener('abort', close)
    await Promise.all(handles.map((handle) => handle.remove()))
  }
}

async function visitInTab(url: string, { isEnd, signal }: Visit) {
  const tab = window.open('about:blank', '_blank')
  if (!tab) throw new Error('The browser has blocked the new tab.')
  // The page must not lead this one elsewhere.
  tab.opener = null
  tab.location.replace(url)
  while (!tab.closed && !signal?.aborted) {
    await pause(300)
    const address = addressOf(tab)
    if (!address || !isEnd?.(address)) continue
    tab.close()
    return address
  }
}

/** Browsers tell it only of the app's own pages, to which checkouts return. */
function addressOf(tab: Window) {
  try {
    return tab.location.href
  } catch {
    return
  }
}
