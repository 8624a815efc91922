import type { Clock, Release } from '#core/controller/index.ts'

/** In ms. Most outages are over sooner than anybody has tapped "Try Again". */
const firstPause = 5_000
const longestPause = 60_000

/** Tries something again that has failed, while somebody waits for it. The pauses grow. */
export class NextTry {
  #pause = firstPause
  #cancel: Release | null = null

  constructor(
    private readonly clock: Pick<Clock, 'after'>,
    private readonly run: () => void,
  ) {}

  plan() {
    this.#cancel ??= this.clock.after(this.#pause, () => {
      this.#cancel = null
      this.#pause = Math.min(this.#pause * 2, longestPause)
      this.run()
    })
  }

  /** It has worked, or nobody waits for it any more. */
  forget() {
    this.#cancel?.()
    this.#cancel = null
    this.#pause = firstPause
  }
}
