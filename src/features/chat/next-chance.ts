import type { Clock, Release } from '#core/controller/index.ts'
import type { ConnectivityWatcher } from '#core/network/index.ts'

interface Surroundings {
  readonly clock: Clock
  readonly connectivity: Pick<ConnectivityWatcher, 'listenForNews'>
}

/** When to try a failed call again: after the pause, or as soon as the network is back. */
export function nextChance({ clock, connectivity }: Surroundings, pause: number): Promise<void> {
  return new Promise((resolve) => {
    const go = () => {
      for (const release of releases) release()
      resolve()
    }
    const releases: Release[] = [
      clock.after(pause, go),
      connectivity.listenForNews((state) => state === 'CONNECTED' && go()),
    ]
  })
}

/** The pauses between the tries of a call that has to get through: 1, 2, 4 … 10 s. */
export const nextPause = (pause: number) => Math.min(pause * 2, 10_000)
export const firstPause = 1_000
