import { Listeners, type Release } from '#core/controller/index.ts'

export interface SnackBarOptions {
  /** Stays for a minute instead of three seconds. */
  isPersistent?: boolean
  /** Stays until it is taken away, and comes back after whatever is said meanwhile. */
  isLasting?: boolean
  /** Lies at the top, clear of a text field at the bottom. */
  isOnTop?: boolean
  /** In px, by how much it lies higher than elsewhere, clear of the page's own buttons. */
  lift?: number
}

type Shown = (SnackBarOptions & { text: string }) | undefined

let last: Shown
let lasting: Shown
const listeners = new Listeners<Shown>()

function tell(bar: Shown) {
  last = bar
  listeners.tell(bar)
}

/** Shows a line of text in place of the one that is there. Calling the answer takes it away, if it is still there. */
export function showAppSnackBar(text: string, options?: SnackBarOptions): Release {
  const bar = { ...options, text }
  if (bar.isLasting) lasting = bar
  tell(bar)
  return () => {
    if (lasting === bar) lasting = undefined
    endSnackBar(bar)
  }
}

/** Its time is over, or it is no longer true. */
export function endSnackBar(bar: Shown) {
  if (last === bar) tell(lasting === bar ? undefined : lasting)
}

export const hideCurrentSnackBar = () => tell(undefined)

export const currentSnackBar = () => last

/** For the host: tells what to show from now on, and first what was asked for before there was a host. */
export function onSnackBar(listener: (bar: Shown) => void) {
  listener(last)
  return listeners.listen(listener)
}
