import type { Clock } from '#core/controller/lifetime.ts'
import { pause } from '#core/timing/index.ts'
import { equal } from '#core/values/index.ts'
import { ApiError, isRefusal, RequestTimeoutError, UnconfirmedError } from './api-errors.ts'

/** Something that must happen once, though its answer may get lost. */
interface Change<Result> {
  /** Asks the marketplace for it. `before` is what there was until now. */
  send(before: Result | undefined): Promise<Result>
  /** What the marketplace has of it, if anything. When that is something else than `before`, it has happened. */
  find(before?: Result): Promise<Result | undefined>
}

interface Attempt<Result> {
  underWay?: Promise<Result>
  /** Where the answer got lost. Without what was sent, which may be a secret. */
  lost?: {
    readonly why: ApiError
    readonly before: Result | undefined
    readonly find: Change<Result>['find']
    /** Until when it may still happen. */
    readonly until: number
  }
}

/** In ms: how long after its answer got lost the marketplace may still be at it. */
const lastSteps = 30_000
/** In ms between two looks. */
const rest = 3_000
/** In ms. An answer that takes longer may be lost. */
const patience = 10_000

/**
 * Makes changes that must happen once, each under a name that tells it from what may happen beside it. Only a refusal says
 * that nothing has happened. After any other failure this looks, and sends nothing anew until it is known: as long as it
 * isn't, an `UnconfirmedError` says so. It belongs to a service that lives as long as the app, so that a page which is
 * opened anew finds what is under way.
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

  /** What has become of it, where that wasn't known yet: for a page that is opened anew, or asks again. */
  follow(name: string | number): Promise<Result> | undefined {
    const attempt = this.#attempts.get(name)
    if (attempt?.underWay || attempt?.lost) return this.#alone(attempt, () => this.#settle(attempt))
  }

  /** The same for what was sent elsewhere, or before the app ended. Its owner knows what there was before. */
  resume(
    name: string | number,
    before: Result | undefined,
    find: Change<Result>['find'],
    patience = lastSteps,
  ): Promise<Result> {
    const lost = { why: new RequestTimeoutError(), before, find, until: this.clock.now() + patience }
    this.#attempts.set(name, { lost })
    return this.follow(name)!
  }

  #alone(attempt: Attempt<Result>, work: () => Promise<Result>): Promise<Result> {
    attempt.underWay ??= work().finally(() => {
      attempt.underWay = undefined
    })
    return attempt.underWay
  }

  async #make(attempt: Attempt<Result>, { send, find }: Change<Result>): Promise<Result> {
    // The last try may still happen: whoever presses again waits for it, and gets it.
    while (attempt.lost) {
      const late = await this.#look(attempt)
      if (late !== undefined) return late
      if (attempt.lost) await pause(rest, this.clock)
    }
    const before = await find()
    const answer = send(before)
    try {
      return await Promise.race([answer, this.#findSooner(answer, before, find)])
    } catch (error) {
      if (!(error instanceof ApiError) || isRefusal(error)) throw error
      attempt.lost = { why: error, before, find, until: this.clock.now() + lastSteps }
    }
    await pause(rest, this.clock)
    return this.#settle(attempt)
  }

  /** What has happened can be seen long before a call without an answer fails. */
  async #findSooner(answer: Promise<Result>, before: Result | undefined, find: Change<Result>['find']) {
    let isAnswered = false
    const end = () => {
      isAnswered = true
    }
    answer.then(end, end)
    for (;;) {
      await pause(patience, this.clock)
      if (isAnswered) return answer
      const found = await find(before).catch(() => before)
      if (found !== undefined && !equal(found, before)) return found
    }
  }

  async #settle(attempt: Attempt<Result>): Promise<Result> {
    const { why } = attempt.lost!
    const found = await this.#look(attempt)
    if (found !== undefined) return found
    throw attempt.lost ? new UnconfirmedError(why) : why
  }

  /** What has come since the answer got lost. When nothing can come any more, the attempt is forgotten. */
  async #look(attempt: Attempt<Result>): Promise<Result | undefined> {
    const { before, find, until } = attempt.lost!
    const mayStillHappen = this.clock.now() < until
    const found = await find(before).catch((error) => {
      throw error instanceof ApiError ? new UnconfirmedError(error) : error
    })
    const hasHappened = !equal(found, before)
    if (hasHappened || !mayStillHappen) attempt.lost = undefined
    return hasHappened ? found : undefined
  }
}
