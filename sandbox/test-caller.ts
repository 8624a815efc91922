import { randomUUID } from 'node:crypto'
import { systemClock } from './clock.ts'
import { createSandbox } from './index.ts'
import { signatureOf } from './marketplace/signature.ts'
import { identifierHeader } from './marketplace/visitors.ts'

export const origin = 'http://localhost'

/** Calls the sandbox as the app does: sends the identifier it was given last, and signs what has to be signed. */
export class Caller {
  identifier: string | null = null

  /** What the clock shows. The test moves it. */
  time = Date.parse('2026-12-31T12:00:00Z')
  readonly sandbox = createSandbox({ clock: { ...systemClock, now: () => this.time } })

  async call(call: string, body?: unknown, headers: Record<string, string> = {}) {
    const [method = '', path = ''] = call.split(' ')
    const response = await this.sandbox.fetch(
      new Request(origin + path, {
        method,
        headers: {
          'content-type': 'application/json',
          ...(this.identifier && { [identifierHeader]: this.identifier }),
          ...headers,
        },
        body: body === undefined ? undefined : typeof body === 'string' ? body : JSON.stringify(body),
      }),
    )
    this.identifier = response.headers.get(identifierHeader) ?? this.identifier
    const text = await response.text()
    const isJson = response.headers.get('content-type')?.startsWith('application/json')
    return { status: response.status, body: isJson ? JSON.parse(text) : text }
  }

  signIn(credentials: Record<string, string>) {
    const body = JSON.stringify(credentials)
    const timestamp = String(Math.round(this.time / 1000))
    const nonce = randomUUID().replaceAll('-', '')
    const signed = { method: 'POST', path: '/api/login', contentType: 'application/json', body, timestamp, nonce }
    return this.call('POST /api/login', body, {
      authorization: `MLV ${btoa(`${signatureOf(signed)}:${timestamp}:${nonce}`)}`,
    })
  }
}
