import type { Clock, Release } from '#core/controller/index.ts'
import type { LifeCycle } from '#core/platform/index.ts'
import { Countdown } from '#core/timing/countdown.ts'

interface Surroundings {
  readonly clock: Clock
  readonly lifeCycle: LifeCycle
}

interface Listener {
  /** Another second of the chat has passed. */
  onSecond(elapsedSeconds: number): void
  onMinuteLeft(): void
  onTimeOver(): void
}

const minute = 60_000

/** Counts the time that is paid for, from moments instead of ticks: those sleep with the phone. */
export class SessionTimer {
  /** Of the stretches that have ended, in ms. */
  #past = 0
  #stretch?: { since: number; end: number; countdown?: Countdown }

  constructor(
    private readonly listener: Listener,
    private readonly surroundings: Surroundings,
  ) {}

  /** When the paid time ends, or has ended; nothing while the meter stands. */
  get end() {
    return this.#stretch?.end
  }

  get elapsedSeconds() {
    const { since, end } = this.#stretch ?? { since: 0, end: 0 }
    return Math.round((this.#past + Math.min(this.surroundings.clock.now(), end) - since) / 1000)
  }

  /** A stretch of paid time, which the marketplace may have begun to count a moment ago. The answer takes it back. */
  start(since: number, seconds: number): Release {
    this.stop()
    const { clock } = this.surroundings
    const end = since + seconds * 1000
    let isLastMinute = seconds * 1000 <= minute
    const stretch: { since: number; end: number; countdown?: Countdown } = { since, end }
    this.#stretch = stretch
    stretch.countdown = new Countdown(
      end,
      {
        second: () => {
          const now = clock.now()
          if (now >= end) return
          this.listener.onSecond(this.elapsedSeconds)
          if (isLastMinute || end - now > minute) return
          isLastMinute = true
          this.listener.onMinuteLeft()
        },
        end: () => this.listener.onTimeOver(),
      },
      this.surroundings,
    )
    return () => {
      if (this.#stretch !== stretch) return
      stretch.countdown?.close()
      this.#stretch = undefined
    }
  }

  /** The meter stands. */
  stop() {
    if (!this.#stretch) return
    const { since, end, countdown } = this.#stretch
    countdown?.close()
    this.#past += Math.max(0, Math.min(this.surroundings.clock.now(), end) - since)
    this.#stretch = undefined
  }

  close() {
    this.stop()
  }
}
