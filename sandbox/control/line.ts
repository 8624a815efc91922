import type { Clock } from '../clock.ts'
import { answer as reply } from '../wire.ts'

/** What happens to some calls instead of the true answer, or before it. */
export interface Disturbance {
  /** Method and path, the method may be missing, and `*` stands for anything: "POST /api/login", "/api/users/*". */
  call: string
  /**
   * A status, "garbage" (a reply that isn't JSON), "silence" (no reply at all) or "lost": the call is carried out, and
   * only its reply never comes. Cutting the line ends the wait for it.
   */
  answer?: number | 'garbage' | 'silence' | 'lost'
  /** Goes with a status. */
  body?: unknown
  /** Milliseconds before the answer. */
  delay?: number
  /** After so many calls all is well again. */
  times?: number
}

/** The line between the app and everything it calls. It can be slow, garble answers, or be cut. */
export class Line {
  /** The first one that fits a call counts. */
  readonly disturbances: Disturbance[] = []
  /** Every call that was made, once, as a disturbance names it: `*` in the place of ids. */
  readonly calls = new Set<string>()
  readonly #cuts = new Set<() => void>()
  #isOffline = false

  constructor(private readonly clock: Clock) {}

  get isOffline() {
    return this.#isOffline
  }

  set isOffline(isOffline: boolean) {
    this.#isOffline = isOffline
    if (isOffline) this.cut()
  }

  /** Loses every call that is under way. */
  cut() {
    for (const cut of this.#cuts) cut()
  }

  /** Behaves like `fetch`: rejects when the line is cut or the caller gives up. */
  carry(request: Request, answer: () => Response | Promise<Response>) {
    return new Promise<Response>((resolve, reject) => {
      const cut = () => reject(new TypeError('Failed to fetch'))
      request.signal.throwIfAborted()
      if (this.#isOffline) return cut()
      this.#cuts.add(cut)
      request.signal.addEventListener('abort', () => reject(request.signal.reason), { once: true })
      this.#answer(request, answer)
        .then(resolve, reject)
        .finally(() => this.#cuts.delete(cut))
    })
  }

  async #answer(request: Request, answer: () => Response | Promise<Response>) {
    const { delay, answer: other, body } = this.#next(request) ?? {}
    if (delay) await new Promise<void>((done) => this.clock.after(delay, done))
    if (other === undefined) return answer()
    if (other === 'lost') await answer()
    if (other === 'silence' || other === 'lost') return new Promise<never>(() => {})
    if (other === 'garbage')
      return new Response('<html><body>Bad gateway', { headers: { 'content-type': 'text/html' } })
    return reply(body ?? { message: 'Made to fail.' }, other)
  }

  #next({ method, url }: Request) {
    const call = `${method} ${new URL(url).pathname}`
    this.calls.add(call.replace(/\/(\d|[^/]*\d{3})[^/]*/g, '/*'))
    const found = this.disturbances.find((disturbance) => patternOf(disturbance.call).test(call))
    if (found?.times && --found.times === 0) this.disturbances.splice(this.disturbances.indexOf(found), 1)
    return found
  }
}

const patternOf = (call: string) =>
  new RegExp(
    `^${call.startsWith('/') ? '\\w+ ' : ''}${call.replace(/[.+?^${}()|[\]\\]/g, '\\$&').replaceAll('*', '.*')}$`,
  )
