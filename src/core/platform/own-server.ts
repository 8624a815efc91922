import { pause } from '#core/timing/pause.ts'
import { remember } from './remember.ts'

/** Fails while the server that the app's own files come from is out of reach. On a phone they are on board. */
export async function reachOwnServer() {
  const { ok, status } = await fetch(location.href, {
    method: 'HEAD',
    cache: 'no-store',
    signal: AbortSignal.timeout(10_000),
  })
  if (!ok) throw new Error(`The app's own server answers ${status}.`)
}

const reachOnce = remember(reachOwnServer)

/**
 * Imports code, however long it takes to find a network for it. Many browsers never ask again for a module that once didn't
 * come, so nothing is imported before its server has answered. What isn't wanted any longer never comes.
 */
export async function importInReach<Content>(load: () => Promise<Content>, isWanted = () => true): Promise<Content> {
  while (isWanted()) {
    try {
      await reachOnce()
      return await load()
    } catch {
      await pause(5_000)
    }
  }
  return new Promise(() => {})
}
