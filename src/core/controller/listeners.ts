import { type Release, raiseLater } from './lifetime.ts'

/** Those who want to hear of something. One that fails keeps nobody else from it. */
export class Listeners<News = void> {
  readonly #all = new Set<(news: News) => void>()

  readonly listen = (listener: (news: News) => void): Release => {
    this.#all.add(listener)
    return () => void this.#all.delete(listener)
  }

  tell(news: News) {
    for (const listener of [...this.#all]) {
      try {
        if (this.#all.has(listener)) listener(news)
      } catch (error) {
        raiseLater(error)
      }
    }
  }

  /** Nobody hears anything any more. */
  clear() {
    this.#all.clear()
  }
}
