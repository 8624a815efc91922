import type { IncomingMessage, ServerResponse } from 'node:http'
import { type Browser, type BrowserContext, chromium } from 'playwright-core'
import { type PreviewServer, preview } from 'vite'
import { inject } from 'vitest'
import { fillBox } from './fill-box.ts'

/** The built app with a local marketplace of its own, so that no other test is in its way, and a browser. */
export class App {
  private constructor(
    readonly url: string,
    readonly browser: Browser,
    private readonly server: PreviewServer,
  ) {}

  static async start() {
    const server = await preview({ preview: { port: 0 } })
    return new App(server.resolvedUrls!.local[0]!, await chromium.launch(inject('browser')), server)
  }

  async close() {
    await this.browser.close()
    await this.server.close()
  }

  /** A phone that has never seen the app. */
  async newPhone() {
    const phone = await this.browser.newContext({ baseURL: this.url, viewport: { width: 390, height: 844 } })
    phone.setDefaultTimeout(60_000)
    return phone
  }

  /** Does what a person does on the page `/sandbox`. */
  async control(call: string, content?: unknown) {
    const [method, path = ''] = call.split(' ')
    const body = typeof content === 'string' ? content : JSON.stringify(content)
    const reply = await fetch(`${this.url}sandbox/control${path}`, { method, body })
    if (!reply.ok) throw new Error(`${call}: ${await reply.text()}`)
    return reply.json()
  }

  /** Lets the first request for each of these files fail, as on a bad line. */
  loseOnce(files: RegExp) {
    const lost = new Set<string>()
    this.server.middlewares.stack.unshift({
      route: '/assets',
      handle({ url }: IncomingMessage, response: ServerResponse, next: () => void) {
        if (!files.test(url!) || lost.has(url!)) return next()
        lost.add(url!)
        response.writeHead(503).end()
      },
    })
  }

  /** Lets a customer have signed in on this phone some time ago. */
  async signIn(phone: BrowserContext, email: string) {
    await fillBox(phone, await this.control('POST /sign-in', { email }))
  }
}
