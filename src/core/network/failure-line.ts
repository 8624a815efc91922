import type { ApiError } from './api-errors.ts'
import type { ApiRequest } from './interceptor.ts'

/** The keys of what customers sign in and pay with, and of what opens other services. */
const secretNames =
  /password|pin$|cvn|cvv|security.?code|(card|full).?number|payment.?data|token|secret|authorization|cookie|(api|auth|publish|subscribe).?key|x-qrzapi-id/i
const mask = '*****'

/** What a failed call looks like in the marketplace's log. Support reads it, so no secret stands in it, however deep. */
export function failureLine(error: ApiError, request: ApiRequest): string {
  const { response } = error
  return [
    ['Request error', maskedAddress(request.address)],
    ['Request parameters', maskedText(request.body)],
    ['Response error', maskedText(response?.body)],
    ['Response error code', response?.status],
    ['Response error message', response?.statusText],
    ['Response error headers', response && maskedText(Object.fromEntries(response.headers))],
    ['Response error request', response && maskedText(recordOf(request))],
    // The stack begins with the message, which may be the reply's text.
    ['Response error stacktrace', error.stack?.replace(error.message, '').trim()],
  ]
    .map(([label, value]) => `${label}: ${value ?? null}\n`)
    .join('')
}

const recordOf = ({ method, address, headers, body }: ApiRequest) => ({
  method,
  address: maskedAddress(address),
  headers,
  body: body && JSON.parse(body),
})

function maskedAddress(text: string) {
  const address = new URL(text)
  for (const name of [...address.searchParams.keys()]) if (secretNames.test(name)) address.searchParams.set(name, mask)
  return address.href
}

/** The text form of a value, or of the value that a JSON text holds. */
function maskedText(value: unknown): string | undefined {
  if (typeof value === 'string') {
    try {
      value = JSON.parse(value)
    } catch {
      return value as string
    }
  }
  return JSON.stringify(value, (name, item) => (secretNames.test(name) ? mask : item))
}
