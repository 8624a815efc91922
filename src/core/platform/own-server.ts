import { pause } from '#core/timing/pause.ts'

/** Fails while the server that the app's own files come from is out of reach. On a phone they are on board. */
export async function reachOwnServer() {
  const { ok, status } = await fetch(location.href, {
    method: 'HEAD',
    cache: 'no-store',
    signal: AbortSignal.timeout(10_000),
  })
  if (!ok) throw new Error(`The app's own server answers ${status}.`)
}

/**
 * Imports code, however long it takes to find a network for it. What isn't wanted any longer never comes. Only what a newer
 * version of the app has replaced fails.
 */
export async function importInReach<Content>(load: () => Promise<Content>, isWanted = () => true): Promise<Content> {
  // Somebody may be looking at the place where it is missing.
  for (let wait = 1_000; isWanted(); wait = Math.min(2 * wait, 5_000)) {
    try {
      return await load()
    } catch (error) {
      if (error instanceof DOMException && error.name === 'NotFoundError') throw error
      await pause(wait)
    }
  }
  return new Promise(() => {})
}
