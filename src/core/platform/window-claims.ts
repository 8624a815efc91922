/**
 * Tells the app's other windows, which may be starting, that this one is at something: they leave it alone. The browser lets
 * go when this window closes.
 */
export function claim(name: string) {
  void navigator.locks?.request(name, { ifAvailable: true }, () => new Promise(() => {}))
}

/** Whether some window is at it. */
export const isClaimed = async (name: string) =>
  (await navigator.locks?.query())?.held?.some((lock) => lock.name === name) ?? false
