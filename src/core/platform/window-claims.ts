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

/**
 * Does it once no window is at it any more. That may be this one before a reload: its last document needs a moment to close,
 * and on a busy phone it is still there when the new one begins.
 */
export async function whenUnclaimed(name: string, work: () => Promise<void>) {
  await (navigator.locks ? navigator.locks.request(name, work) : work())
}
