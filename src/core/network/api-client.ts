import { type Clock, raiseLater, systemClock } from '#core/controller/lifetime.ts'
import { Token } from '#core/locator/service-locator.ts'
import { Traffic, within } from '#core/timing/index.ts'
import { kindOf, type Of } from '#core/values/index.ts'
import { ApiError, errorOf, InvalidReplyError, NoConnectionError, RequestTimeoutError } from './api-errors.ts'
import type { ApiRequest, ApiResponse, Interceptor } from './interceptor.ts'

type QueryValue = string | number | boolean | null | undefined

export interface CallOptions {
  /** Entries without a value are left out; a list repeats its key. */
  readonly query?: Readonly<Record<string, QueryValue | readonly QueryValue[]>>
  /** Those without a value are left out, also the content type, which every other call has. */
  readonly headers?: Readonly<Record<string, string | null | undefined>>
  /** It does no harm twice, so it is sent anew when its answer may be lost. Questions always are. */
  readonly isRepeatable?: boolean
}

interface Surroundings {
  /** See every request, every reply and every failure, in this order. */
  readonly interceptors?: readonly Interceptor[]
  readonly fetch?: typeof globalThis.fetch
  readonly clock?: Clock
  /** Hears of replies that aren't what was agreed: the caller gets an error that any screen can show, this one a fault. */
  readonly report?: (error: unknown) => void
  /** Counts every call as something that a customer waits for. */
  readonly traffic?: Traffic
  /** In ms. How long the server may take to answer, and then again to hand over its reply. */
  readonly patience?: number
}

/** In ms. An answer that takes longer may be lost. */
const silence = 10_000

/** Asks anew when the answer may be lost: customers then wait for seconds, not for a minute. The first answer counts. */
export async function askSurely<T>(ask: () => Promise<T>, clock: Clock, askAgain = ask): Promise<T> {
  const first = ask()
  const hasEnded = () => true
  const isSilent = !(await within(silence, first.then(hasEnded, hasEnded), clock))
  return isSilent ? Promise.race([first, askAgain()]) : first
}

/**
 * Speaks JSON with one server. Name a kind or a model, and the reply is read as that; name none, and it comes as it is.
 * Every failure is an `ApiError`.
 */
export class ApiClient {
  readonly #address: string
  readonly #interceptors: readonly Interceptor[]
  readonly #fetch: typeof globalThis.fetch
  readonly #clock: Clock
  readonly #report: (error: unknown) => void
  readonly #traffic: Traffic
  readonly #patience: number
  #calls = 0

  /** The address may be relative to the app's own. */
  constructor(
    address: string,
    {
      interceptors = [],
      fetch = (...call) => globalThis.fetch(...call),
      clock = systemClock,
      report = raiseLater,
      traffic = new Traffic(),
      patience = 60_000,
    }: Surroundings = {},
  ) {
    this.#address = address.replace(/\/*$/, '/')
    this.#interceptors = interceptors
    this.#fetch = fetch
    this.#clock = clock
    this.#report = report
    this.#traffic = traffic
    this.#patience = patience
  }

  get(path: string, reply?: null, options?: CallOptions): Promise<ApiResponse>
  get<T>(path: string, reply: Of<T>, options?: CallOptions): Promise<T>
  get<T>(path: string, reply?: Of<T> | null, options?: CallOptions) {
    return this.#call('GET', path, undefined, reply, options)
  }

  /** The body is a model, an object or a list. */
  post(path: string, body?: unknown, reply?: null, options?: CallOptions): Promise<ApiResponse>
  post<T>(path: string, body: unknown, reply: Of<T>, options?: CallOptions): Promise<T>
  post<T>(path: string, body?: unknown, reply?: Of<T> | null, options?: CallOptions) {
    return this.#call('POST', path, body, reply, options)
  }

  put(path: string, body?: unknown, reply?: null, options?: CallOptions): Promise<ApiResponse>
  put<T>(path: string, body: unknown, reply: Of<T>, options?: CallOptions): Promise<T>
  put<T>(path: string, body?: unknown, reply?: Of<T> | null, options?: CallOptions) {
    return this.#call('PUT', path, body, reply, options)
  }

  delete(path: string, reply?: null, options?: CallOptions): Promise<ApiResponse>
  delete<T>(path: string, reply: Of<T>, options?: CallOptions): Promise<T>
  delete<T>(path: string, reply?: Of<T> | null, options?: CallOptions) {
    return this.#call('DELETE', path, undefined, reply, options)
  }

  async #call<T>(
    method: string,
    path: string,
    body: unknown,
    reply: Of<T> | null | undefined,
    { query = {}, headers = {}, isRepeatable = false }: CallOptions = {},
  ): Promise<T | ApiResponse> {
    const request: ApiRequest = {
      number: ++this.#calls,
      method,
      path,
      address: this.#addressOf(path, query),
      headers: {},
      body: body === undefined ? undefined : JSON.stringify(toJson(body)),
    }
    for (const [name, value] of Object.entries({ 'content-type': 'application/json', ...headers }))
      if (value != null) request.headers[name.toLowerCase()] = value

    const call = { isAnswered: false }
    // Each time anew, because a signature counts once.
    const ask = () => this.#answerTo({ ...request, headers: { ...request.headers } }, call)
    // Servers on the way lose the marketplace for a moment, as when it starts anew, and phones lose their connection. Once
    // there is an answer, the customer may have changed the same again.
    const isPassing = (error: unknown) =>
      !call.isAnswered &&
      error instanceof ApiError &&
      ([502, 503, 504].includes(error.code) || (isRepeatable && error.code === -1))
    const askThrough = () => ask().catch((error) => (isPassing(error) ? ask() : Promise.reject(error)))
    const answer = isRepeatable ? askSurely(askThrough, this.#clock) : method === 'GET' ? askThrough() : ask()
    const response = await this.#traffic.during(answer).finally(() => {
      call.isAnswered = true
    })
    if (reply) return this.#read(request, response, reply)
    // A page comes from somebody on the way: nobody knows what has become of the call.
    if (typeof response.body === 'string' && /^\s*</.test(response.body))
      throw new InvalidReplyError(response.status, `${method} ${path}: a page came as the answer`, {
        request,
        response,
      })
    return response
  }

  /** An answer that comes after another one counts for nothing: an old sign-in would take the place of a newer one. */
  async #answerTo(request: ApiRequest, call: { readonly isAnswered: boolean }): Promise<ApiResponse> {
    try {
      for (const { onRequest } of this.#interceptors) await onRequest?.(request)
      const response = await this.#send(request)
      if (call.isAnswered) return response
      if (response.status < 200 || response.status > 299) throw errorOf(request, response)
      for (const { onReply } of this.#interceptors) await onReply?.(response, request)
      return response
    } catch (error) {
      if (error instanceof ApiError && !call.isAnswered)
        for (const { onFailure } of this.#interceptors) await onFailure?.(error, request)
      throw error
    }
  }

  #addressOf(path: string, query: NonNullable<CallOptions['query']>) {
    const address = new URL(this.#address + path.replace(/^\//, ''), location.href)
    for (const [name, values] of Object.entries(query)) {
      for (const value of [values].flat()) if (value != null) address.searchParams.append(name, String(value))
    }
    return address.href
  }

  async #send(request: ApiRequest): Promise<ApiResponse> {
    const { method, address, headers, body } = request
    const abort = new AbortController()
    const inTime = <T>(work: Promise<T>) =>
      new Promise<T>((resolve, reject) => {
        const relax = this.#clock.after(this.#patience, () => {
          reject(new RequestTimeoutError({ request }))
          abort.abort()
        })
        // Native HTTP on phones has errors of its own for a lost connection, so any kind means just that.
        work.then(resolve, (cause) => reject(new NoConnectionError({ request, cause }))).finally(relax)
      })

    const send = (cache?: RequestCache) => this.#fetch(address, { method, headers, body, signal: abort.signal, cache })
    // Browsers let the same question wait for the first one's answer, unless it is to be kept nowhere.
    const sendAgain = () => send('no-store')
    // Phones lose a connection whenever they change the network. What only asks is asked anew, and nobody notices.
    const sendThrough = (cache?: RequestCache) => send(cache).catch(sendAgain)
    const answer = method === 'GET' ? askSurely(sendThrough, this.#clock, () => sendThrough('no-store')) : send()
    const reply = await inTime(answer)
    const text = await inTime(reply.text())
    // Whatever was asked besides would only keep a slow line busy.
    abort.abort()
    // Native HTTP has words of its own where JSON should stand and nothing does.
    const isEmpty = reply.headers.get('content-length') === '0'
    return {
      address,
      status: reply.status,
      statusText: reply.statusText,
      headers: reply.headers,
      body: isEmpty ? null : bodyOf(text),
    }
  }

  #read<T>(request: ApiRequest, response: ApiResponse, reply: Of<T>): T {
    try {
      return kindOf(reply).read(response.body)
    } catch (cause) {
      const message = `${request.method} ${request.path}: ${(cause as Error).message}`
      const error = new InvalidReplyError(response.status, message, { request, response, cause })
      this.#report(error)
      throw error
    }
  }
}

const toJson = (body: unknown) => (body as { toJson?(): unknown } | null)?.toJson?.() ?? body

function bodyOf(text: string): unknown {
  if (!text) return null
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

export const apiClient = new Token<ApiClient>('ApiClient')
/** Asks in which country this device is. */
export const geoIpClient = new Token<ApiClient>('GeoIpClient')
