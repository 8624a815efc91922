/**
 * The address of a page that may be shown: only what nobody on the way can read or change. The machine itself is trusted,
 * because the app is developed there.
 */
export function securePage(address: string): URL | undefined {
  if (!URL.canParse(address)) return
  const url = new URL(address)
  const isHere = url.protocol === 'http:' && /^(localhost|127\.0\.0\.1)$/.test(url.hostname)
  return url.protocol === 'https:' || isHere ? url : undefined
}

/** The documents of the marketplace stand there in several languages: the address leaves a place for it. */
export const localized = (address: string) => address.replaceAll('%s', 'en-us')

export interface Checkout {
  /** The page where the customer approves. It names the token that this checkout was opened with. */
  readonly url: string
  readonly returnUrl: string
  readonly cancelUrl: string
}

/**
 * How a checkout has ended once it comes to this address, or nothing while it goes on. Any page on the way could lead to
 * the return address: a token other than the checkout's own is no approval.
 */
export function checkoutEnd(address: string, { url, returnUrl, cancelUrl }: Checkout): { token?: string } | undefined {
  if (isSamePage(address, cancelUrl)) return {}
  if (!isSamePage(address, returnUrl)) return
  const token = tokenOf(address)
  return token && token === tokenOf(url) ? { token } : {}
}

function isSamePage(address: string, page: string) {
  if (!URL.canParse(address) || !URL.canParse(page)) return false
  const [a, b] = [new URL(address), new URL(page)]
  return a.origin === b.origin && a.pathname === b.pathname
}

const tokenOf = (address: string) => (URL.canParse(address) ? new URL(address).searchParams.get('token') : null)
