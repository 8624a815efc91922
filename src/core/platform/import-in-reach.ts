import { pause } from '#core/timing/pause.ts'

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
