import { raiseLater } from '#core/controller/lifetime.ts'
import { OneShot } from '#core/controller/one-shot.ts'
import { kindOf, type Of } from '#core/values/index.ts'
import type { ApiRequest, ApiResponse } from './interceptor.ts'

interface Circumstances {
  readonly request?: ApiRequest
  readonly response?: ApiResponse
  readonly cause?: unknown
}

/** Why a call gave no result. Screens end their loading state with it; whatever else is thrown is a fault of the app. */
export class ApiError extends Error {
  override readonly name: string = 'ApiError'
  /** What was asked. Without headers and body: they hold secrets, and errors end up in logs. */
  readonly call?: Pick<ApiRequest, 'method' | 'path' | 'address'>
  readonly response?: ApiResponse

  constructor(
    /** The reply's status, -1 without a connection, 0 without a reply. */
    readonly code: number,
    message: string,
    { request, response, cause }: Circumstances = {},
  ) {
    super(message, { cause })
    this.call = request && { method: request.method, path: request.path, address: request.address }
    this.response = response
  }

  /** What the server says about it, or nothing where it says something else. */
  read<T>(body: Of<T>): T | undefined {
    try {
      return kindOf(body).read(this.response?.body)
    } catch {
      return undefined
    }
  }
}

/** The request got no answer at all. */
export class NoConnectionError extends ApiError {
  override readonly name = 'NoConnectionError'

  constructor(circumstances?: Circumstances) {
    super(-1, 'No Internet Connection', circumstances)
  }
}

export class RequestTimeoutError extends ApiError {
  override readonly name = 'RequestTimeoutError'

  constructor(circumstances?: Circumstances) {
    super(0, 'The request timed out', circumstances)
  }
}

export class BadRequestError extends ApiError {
  override readonly name = 'BadRequestError'
}

export class UnauthorizedError extends ApiError {
  override readonly name = 'UnauthorizedError'
}

export class ForbiddenError extends ApiError {
  override readonly name = 'ForbiddenError'
}

export class NotFoundError extends ApiError {
  override readonly name = 'NotFoundError'
}

export class UnprocessableEntityError extends ApiError {
  override readonly name = 'UnprocessableEntityError'
}

/** Any other status than that of success. */
export class ServerError extends ApiError {
  override readonly name = 'ServerError'
}

/** A reply that isn't what was agreed with the server: no JSON, or of another shape. */
export class InvalidReplyError extends ApiError {
  override readonly name = 'InvalidReplyError'
}

/** Nobody knows yet whether it has happened. Tried again, it still happens once. */
export class UnconfirmedError extends ApiError {
  override readonly name = 'UnconfirmedError'

  constructor(cause: ApiError) {
    super(cause.code, 'Not confirmed yet', { cause })
  }
}

/** The other side has answered, and doesn't take what it was sent. Each kind says why in its own way. */
export class RefusedError extends Error {}

const textOf = ({ body }: ApiResponse) => (typeof body === 'string' ? body : JSON.stringify(body))
const reasonOf = ({ status, statusText }: ApiResponse) => `${status} ${statusText}`.trim()

/** The kinds by status, and what each one's message is: what the server says about the request, or only that it failed. */
const byStatus = new Map([
  [400, { Kind: BadRequestError, message: textOf }],
  [401, { Kind: UnauthorizedError, message: textOf }],
  [403, { Kind: ForbiddenError, message: reasonOf }],
  [404, { Kind: NotFoundError, message: reasonOf }],
  [422, { Kind: UnprocessableEntityError, message: textOf }],
])

export function errorOf(request: ApiRequest, response: ApiResponse): ApiError {
  const { Kind, message } = byStatus.get(response.status) ?? { Kind: ServerError, message: reasonOf }
  return new Kind(response.status, message(response), { request, response })
}

/**
 * The marketplace has said no: nothing has happened. After any other failed call, it may have; so it may after a 408, which
 * also servers on the way give when they have waited too long.
 */
export const isRefusal = (error: unknown): error is ApiError => error instanceof ApiError && isRefusedWith(error.code)

/** The same for a service that has errors of its own. */
export const isRefusedWith = (status: number) => status >= 400 && status < 500 && status !== 408

/** For what a screen can do without. Only a failed call is nothing: a fault of the app stays one. */
export const orNothing = <T>(call: Promise<T>): Promise<T | undefined> =>
  call.catch((error) => {
    if (!(error instanceof ApiError)) throw error
    return undefined
  })

/** For a state that tells the customer what they wanted and didn't get. A fault of the app is told as well, and reported. */
export function failureOf(error: unknown): OneShot<unknown> {
  reportFault(error)
  return new OneShot(error)
}

/**
 * For a failure that the state tells in its own way, such as by "Try Again". Failed calls are part of life; a fault of the
 * app is reported, and leaves whoever has called this to go on.
 */
export function reportFault(error: unknown) {
  if (!(error instanceof ApiError || error instanceof RefusedError)) raiseLater(error)
}
