import type { Clock } from '#core/controller/lifetime.ts'
import { pause } from '#core/timing/index.ts'
import { equal } from '#core/values/index.ts'
import { ApiError, isRefusal, RequestTimeoutError } from './api-errors.ts'

/** Something that must happen once, though its answer may get lost. */
interface Change<Result> {
  /** Asks the marketplace for it. `before` is what there was until now. */
  send(before: Result | undefined): Promise<Result>
  /** What the marketplace has of it, if anything. When that is something else than before, it has happened. */
  find(): Promise<Result | undefined>
}

interface Attempt<Result> {
  underWay?: Promise<Result>
  /** Where the answer got lost: why, and what there was before. Without what was sent, which may be a secret. */
  lost?: { readonly why: ApiError; readonly before: Result | undefined; readonly find: Change<Result>['find'] }
  /** The last look has failed. */
  isUnknown?: boolean
}

/** In ms. Where a connection breaks, the marketplace may still be at it. */
const lastSteps = 3_000

/**
 * Makes changes that must happen once, each under a name that tells it from what may happen beside it. Only a refusal says
 * that nothing has happened: after any other failure this looks, and looks again before it sends anything anew. It belongs to
 * a service that lives as long as the app, so that a page which is opened anew finds what is under way.
 */
export class Once<Result> {
  readonly #attempts = new Map<string | number, Attempt<Result>>()

  constructor(private readonly clock: Clock) {}

  /** Fails as any call does. What is under way isn't sent again. */
  make(name: string | number, change: Change<Result>): Promise<Result> {
    const attempt = this.#attempts.get(name) ?? {}
    this.#attempts.set(name, attempt)
    return this.#alone(attempt, () => this.#make(attempt, change))
  }

  /** What becomes of it, while it is under way or unknown: for a page that is opened anew, or asks again. */
  follow(name: string | number): Promise<Result> | undefined {
    const attempt = this.#attempts.get(name)
    if (attempt?.underWay || attempt?.isUnknown) return this.#alone(attempt, () => this.#findOut(attempt))
  }

  /** What becomes of one that was under way when the app ended. Its owner has written down what there was before. */
  resume(name: string | number, before: Result, find: Change<Result>['find']): Promise<Result> {
    const attempt: Attempt<Result> = { lost: { why: new RequestTimeoutError(), before, find } }
    this.#attempts.set(name, attempt)
    return this.#alone(attempt, () => this.#findLate(attempt))
  }

  /** Whether it has failed, and may have happened all the same. */
  isUnknown(name: string | number): boolean {
    return !!this.#attempts.get(name)?.isUnknown
  }

  #alone(attempt: Attempt<Result>, work: () => Promise<Result>): Promise<Result> {
    const run = async () => {
      try {
        const result = await work()
        attempt.lost = undefined
        return result
      } finally {
        attempt.underWay = undefined
      }
    }
    attempt.underWay ??= run()
    return attempt.underWay
  }

  async #make(attempt: Attempt<Result>, { send, find }: Change<Result>): Promise<Result> {
    const late = await this.#look(attempt)
    if (late !== undefined) return late
    const before = await find()
    try {
      return await send(before)
    } catch (error) {
      if (!(error instanceof ApiError) || isRefusal(error)) throw error
      attempt.lost = { why: error, before, find }
      return this.#findLate(attempt)
    }
  }

  async #findLate(attempt: Attempt<Result>): Promise<Result> {
    await pause(lastSteps, this.clock)
    return this.#findOut(attempt)
  }

  async #findOut(attempt: Attempt<Result>): Promise<Result> {
    const found = await this.#look(attempt)
    if (found === undefined) throw attempt.lost!.why
    return found
  }

  /** What has come since the answer got lost. */
  async #look(attempt: Attempt<Result>): Promise<Result | undefined> {
    if (!attempt.lost) return
    const { find, before } = attempt.lost
    attempt.isUnknown = true
    const found = await find()
    attempt.isUnknown = false
    return equal(found, before) ? undefined : found
  }
}
