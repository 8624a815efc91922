import { pause } from './pause.ts'

const longestWait = 5_000

/** What customers wait for right now: the marketplace's answers and the code of screens. The rest lets it pass. */
export class Traffic {
  #underWay = 0

  begin() {
    this.#underWay++
  }

  end() {
    this.#underWay--
  }

  async during<T>(work: Promise<T>): Promise<T> {
    this.begin()
    try {
      return await work
    } finally {
      this.end()
    }
  }

  /** Resolves when a screen has what it asked for. One answer may lead to the next question, and some never come. */
  async calm() {
    const end = performance.now() + longestWait
    // Counted by looks, not by the clock: a slow phone that is busy for long would seem to rest.
    for (let looks = 0; looks < 10 && performance.now() < end; looks++) {
      await pause(20)
      if (this.#underWay > 0) looks = -1
    }
    // Measurements find the end of the start by it.
    performance.mark('calm')
  }
}

export const traffic = new Traffic()
