import { phone } from './this-phone.ts'

const known = new Set(['https:', 'http:', 'tel:', 'mailto:', 'market:'])

/**
 * Opens a link in the app that it is for, outside this one, and tells whether it did. Links come from pushes, mails and
 * messages: any other kind is refused, because one that holds a script would run inside the app.
 */
export function openOutside(link: string): boolean {
  const protocol = URL.canParse(link) ? new URL(link).protocol : ''
  if (!known.has(protocol)) return false
  // On a phone the system takes over whatever leaves the app's own pages. A browser needs a new tab, for web pages only.
  if (!protocol.startsWith('http')) window.open(link, '_self')
  else if (phone.name === 'android') void openBrowser(link)
  else window.open(link, '_blank', 'noopener')
  return true
}

/** Android's system would hand a page of Vixo's own web site straight back to the app. */
async function openBrowser(url: string) {
  const { Browser } = await import('@capacitor/browser')
  await Browser.open({ url })
}
