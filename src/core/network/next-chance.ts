import type { Clock, Release } from '#core/controller/lifetime.ts'
import type { ConnectivityWatcher } from './connectivity-watcher.ts'

interface Surroundings {
  readonly clock: Clock
  readonly connectivity: Pick<ConnectivityWatcher, 'listenForNews'>
}

/**
 * When to try a failed call again: after the pause, or as soon as the network is back. Answers whether it took the whole
 * pause.
 */
export function nextChance({ clock, connectivity }: Surroundings, pause: number): Promise<boolean> {
  return new Promise((resolve) => {
    const go = (isPauseOver: boolean) => {
      for (const release of releases) release()
      resolve(isPauseOver)
    }
    const releases: Release[] = [
      clock.after(pause, () => go(true)),
      connectivity.listenForNews((state) => state === 'CONNECTED' && go(false)),
    ]
  })
}

/** The pauses between the tries of a call that has to get through: 1, 2, 4 … 10 s. */
export const nextPause = (pause: number) => Math.min(pause * 2, 10_000)
export const firstPause = 1_000
