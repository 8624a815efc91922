import { request as httpRequest, type IncomingMessage } from 'node:http'
import type { Request } from 'playwright-core'

interface Call {
  readonly url: string
  readonly method: string
  readonly headers?: Readonly<Record<string, string>>
  readonly data?: unknown
}

/** A call with exactly these headers. Nothing adds the origin or the browser's name. */
async function send({ url, method, headers, data }: Call) {
  const reply = await new Promise<IncomingMessage>((resolve, reject) => {
    const call = httpRequest(url, { method, headers: { 'user-agent': 'Dalvik/2.1.0', ...headers } }, resolve)
    call.on('error', reject)
    call.end(data === undefined || typeof data === 'string' ? data : JSON.stringify(data))
  })
  const status = reply.statusCode!
  return { status, headers: reply.headers as Record<string, string>, body: Buffer.concat(await reply.toArray()) }
}

/** A call that the app hands to Android, as one with a body: JSON is read and written anew on its way. */
export async function answerCall(call: Call) {
  const { status, headers, body } = await send(call)
  const text = body.toString()
  const isJson = text && headers['content-type']?.includes('application/json')
  return { status, headers, url: call.url, data: isJson ? JSON.parse(text) : text }
}

/** A call without a body. The app's own server carries it out, for the address that it holds. */
export async function answerRequest(request: Request) {
  const url = new URL(request.url()).searchParams.get('u')!
  const method = request.method()
  const { 'x-cap-user-agent': agent, 'accept-encoding': _, ...headers } = request.headers()
  if (agent) headers['user-agent'] = agent
  const reply = await send({ url, method, headers: { ...headers, host: new URL(url).host } })
  // Android has nothing to read of a refused HEAD, and can't hand a web view a redirect.
  if ((method === 'HEAD' && reply.status >= 400) || Math.trunc(reply.status / 100) === 3) throw new Error('No answer')
  const passedOn = Object.entries(reply.headers).filter(([name]) => !/^(access|connection|set|transfer)-?/.test(name))
  return { ...reply, headers: Object.fromEntries(passedOn) }
}
