import type { Release } from '#core/controller/index.ts'

/** Keeps what comes while nobody listens, and hands it to the next one who does: an advisor may greet before the page stands. */
export class Kept<News> {
  readonly #waiting: News[] = []
  #listener?: (news: News) => void

  tell(news: News) {
    if (this.#listener) this.#listener(news)
    else this.#waiting.push(news)
  }

  readonly listen = (listener: (news: News) => void): Release => {
    this.#listener = listener
    for (const news of this.#waiting.splice(0)) listener(news)
    return () => {
      if (this.#listener === listener) this.#listener = undefined
    }
  }
}
