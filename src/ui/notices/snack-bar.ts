export interface SnackBarOptions {
  /** Stays for a minute instead of three seconds. */
  isPersistent?: boolean
  /** Lies at the top, clear of a text field at the bottom. */
  isOnTop?: boolean
}

export interface SnackBar extends SnackBarOptions {
  readonly text: string
}

let current: SnackBar | undefined
const listeners = new Set<() => void>()
const change = (next?: SnackBar) => {
  current = next
  for (const listener of listeners) listener()
}

/** Shows a line of text in place of the one that is there. */
export const showAppSnackBar = (text: string, options?: SnackBarOptions) => change({ ...options, text })

export const hideCurrentSnackBar = () => change()

export const snackBars = {
  current: () => current,
  listen(listener: () => void) {
    listeners.add(listener)
    return () => listeners.delete(listener)
  },
}
