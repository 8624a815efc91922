import type { ApiError } from './api-errors.ts'
import type { ApiRequest } from './interceptor.ts'

/** The keys of what customers sign in and pay with, and of what opens other services. */
const secretNames =
  /pass(word|$)|pin$|cvn|cvv|security.?code|(card|full).?number|payment.?data|token|secret|authorization|cookie|(api|auth|publish|subscribe).?key|x-qrzapi-id/i
/** The texts in which customers and advisors speak of themselves. The same names may hold more than a text. */
const privateNames =
  /^(body|subject|review|comment|value|birth.?date|(first|last|user)?.?name|(user.?name.?)?email|name.?on.?account|address.?line.?\d|city|postal.?code|(phone.?)?number|extension)$/i
const mask = '*****'

const isSecret = (name: string, value: unknown) =>
  secretNames.test(name) || (typeof value === 'string' && privateNames.test(name))

/** What a failed call looks like in the marketplace's log. Support reads it, so nothing secret or private stands in it, however deep. */
export function failureLine(error: ApiError, request: ApiRequest): string {
  const { response } = error
  const secrets = secretsOf(request)
  const hide = (text: string) => secrets.reduce((rest, secret) => rest.replaceAll(secret, mask), text)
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
    .map(([label, value]) => `${label}: ${hide(String(value ?? null))}\n`)
    .join('')
}

/** What the request's own secret fields hold, however it is spelt: an answer may quote the request that it is about. */
function secretsOf({ address, headers, body }: ApiRequest) {
  const found = new Set<string>()
  const collect = (value: unknown, isHidden: boolean) => {
    if (typeof value === 'object' && value !== null)
      for (const [name, item] of Object.entries(value)) collect(item, isHidden || isSecret(name, item))
    else if (isHidden && (typeof value === 'string' || typeof value === 'number'))
      for (const spelling of spellingsOf(String(value))) found.add(spelling)
  }
  collect([headers, body && JSON.parse(body), Object.fromEntries(new URL(address).searchParams)], false)
  // One or two characters stand everywhere, and tell nothing.
  return [...found].filter(({ length }) => length > 2).sort((a, b) => b.length - a.length)
}

const quoted = (text: string) => JSON.stringify(text).slice(1, -1)
const inMarkup: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
}

const spellingsOf = (text: string) => [
  text,
  quoted(text),
  quoted(quoted(text)),
  encodeURIComponent(text),
  text.replace(/[&<>"']/g, (character) => inMarkup[character]!),
]

const recordOf = ({ method, address, headers, body }: ApiRequest) => ({
  method,
  address: maskedAddress(address),
  headers,
  body: body && JSON.parse(body),
})

function maskedAddress(text: string) {
  const address = new URL(text)
  for (const [name, value] of [...address.searchParams]) if (isSecret(name, value)) address.searchParams.set(name, mask)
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
  return JSON.stringify(value, (name, item) => (isSecret(name, item) ? mask : item))
}
