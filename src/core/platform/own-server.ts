import { firstPause, nextPause } from '#core/network/next-chance.ts'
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

/** Imports code, however long it takes to find a network for it. What isn't wanted any longer never comes. */
export async function importInReach<Content>(load: () => Promise<Content>, isWanted = () => true): Promise<Content> {
  for (let wait = firstPause; isWanted(); wait = nextPause(wait)) {
    try {
      return await load()
    } catch {
      await pause(wait)
    }
  }
  return new Promise(() => {})
}
