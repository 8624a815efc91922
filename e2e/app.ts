import { type Browser, type BrowserContext, chromium } from 'playwright-core'
import { type PreviewServer, preview } from 'vite'
import { inject } from 'vitest'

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
  newPhone() {
    return this.browser.newContext({ baseURL: this.url, viewport: { width: 390, height: 844 } })
  }

  /** Does what a person does on the page `/sandbox`. */
  async control(call: string, content?: unknown) {
    const [method, path = ''] = call.split(' ')
    const body = typeof content === 'string' ? content : JSON.stringify(content)
    const reply = await fetch(`${this.url}sandbox/control${path}`, { method, body })
    if (!reply.ok) throw new Error(`${call}: ${await reply.text()}`)
    return reply.json()
  }

  /** Lets a customer have signed in on this phone some time ago. */
  async signIn(phone: BrowserContext, email: string) {
    const { identifier, user } = await this.control('POST /sign-in', { email })
    const page = await phone.newPage()
    await page.goto('/sandbox')
    await page.evaluate(fillSecuredBox, { token: identifier, user: JSON.stringify(user), onboarding_status: 1 })
    await page.close()
  }
}

/** Runs in the page, and fills the secured box as the app does. */
async function fillSecuredBox(entries: Record<string, unknown>) {
  const opening = indexedDB.open('securedBox')
  const done = (request: IDBRequest | IDBTransaction) =>
    new Promise((resolve, reject) => {
      request.onerror = reject
      if (request instanceof IDBTransaction) request.oncomplete = resolve
      else request.onsuccess = resolve
    })
  opening.onupgradeneeded = () => opening.result.createObjectStore('entries')
  await done(opening)

  const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
  const sealed = new Map<string, unknown>([['secrets_key', key]])
  for (const [name, value] of Object.entries(entries)) {
    const iv = crypto.getRandomValues(new Uint8Array(12))
    const additionalData = new TextEncoder().encode(name)
    const content = new TextEncoder().encode(JSON.stringify(value))
    const bytes = new Uint8Array(await crypto.subtle.encrypt({ name: 'AES-GCM', iv, additionalData }, key, content))
    sealed.set(name, btoa(String.fromCharCode(...iv, ...bytes)))
  }
  const transaction = opening.result.transaction('entries', 'readwrite')
  for (const [name, value] of sealed) transaction.objectStore('entries').put(value, name)
  await done(transaction)
  opening.result.close()
}
