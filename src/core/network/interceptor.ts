import type { ApiError } from './api-errors.ts'

/** A request on its way out. */
export interface ApiRequest {
  /** Later calls have higher ones. What is sent anew keeps its own. */
  readonly number: number
  readonly method: string
  /** As the caller gave it. */
  readonly path: string
  /** In full, query included. */
  readonly address: string
  /** By their names in lower case. Interceptors may add to them. */
  readonly headers: Record<string, string>
  /** Exactly what is sent. */
  readonly body?: string
}

/** A reply as it came. */
export interface ApiResponse {
  /** The address that was asked, in full. */
  readonly address: string
  readonly status: number
  readonly statusText: string
  readonly headers: Headers
  /** What the JSON holds. The bare text where it is none, null where there is nothing. */
  readonly body: unknown
}

/** A step that every call passes. A call waits for each of them. */
export interface Interceptor {
  onRequest?(request: ApiRequest): void | Promise<void>
  /** Successful replies only. */
  onReply?(response: ApiResponse, request: ApiRequest): void | Promise<void>
  onFailure?(error: ApiError, request: ApiRequest): void | Promise<void>
}
