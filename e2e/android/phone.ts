import { existsSync } from 'node:fs'
import { join } from 'node:path'
import type { Browser, BrowserContext, Page, Route } from 'playwright-core'
import { bridgeScript, type InstalledPlugin, installedPlugins } from './installed-plugins.ts'
import { answerRequest } from './native-http.ts'
import { type Answers, answersOf, kits } from './plugins.ts'

interface Call {
  readonly callbackId: string
  readonly pluginId: string
  readonly methodName: string
  readonly options: Record<string, string>
}

/** What starts the app from outside: a link, or a push message with its data. */
interface Entry {
  readonly link?: string
  readonly push?: object
}

/**
 * An Android phone with the packaged app on board, as far as the app can tell: a page in Chromium with Capacitor's own
 * bridge. Each plug-in answers as its Android code does.
 */
export class AndroidPhone {
  readonly #answers: Answers
  /** By plug-in and event. */
  readonly #listeners = new Map<string, string[]>()
  /** What nobody has listened for yet. Android keeps it for the first who does. */
  readonly #kept = new Map<string, unknown[]>()
  #lastAnswer: Promise<unknown> = Promise.resolve()
  #calls: Call[] = []
  #entry: Entry = {}
  page!: Page
  /** Calls that no plug-in has an answer for. */
  readonly unanswered: string[] = []
  /** What has become of pages from outside that cover the app. */
  readonly inAppBrowser: ('opened' | 'closed')[] = []

  private constructor(
    private readonly context: BrowserContext,
    private readonly folder: string,
  ) {
    this.#answers = answersOf(this)
  }

  /** `folder` holds the built app. */
  static async make(browser: Browser, folder: string) {
    const viewport = { width: 390, height: 844 }
    const context = await browser.newContext({ viewport, hasTouch: true, isMobile: true, ignoreHTTPSErrors: true })
    context.setDefaultTimeout(60_000)
    const phone = new AndroidPhone(context, folder)
    const plugins = [...installedPlugins(), ...kits]
    refuseToPlayWhatIsGone(phone.#answers, plugins)
    await context.exposeBinding('callAndroid', (_, text: string) => void phone.#hear(JSON.parse(text)))
    await context.addInitScript(bridgeScript(plugins))
    await context.route('https://localhost/**', (route) => phone.#serve(route))
    return phone
  }

  /** Starts the closed app. Android also tells its plug-ins what has started it. */
  async start(entry: Entry = {}) {
    for (const kept of [this.#listeners, this.#kept]) kept.clear()
    this.#calls = []
    this.#entry = entry
    const { link, push } = entry
    const notification = { id: '0:1', data: push }
    if (link) this.tell('App', 'appUrlOpen', { url: link })
    if (push) this.tell('PushNotifications', 'pushNotificationActionPerformed', { actionId: 'tap', notification })
    this.page = await this.context.newPage()
    await this.page.goto('https://localhost/')
    return this.page
  }

  /** Android ends the app. What it has stored stays. */
  end() {
    return this.page.close()
  }

  close() {
    return this.context.close()
  }

  get launchLink() {
    return this.#entry.link
  }

  /** What a method was called with since the app was started. */
  callsOf(method: string) {
    return this.#calls.filter((call) => nameOf(call) === method).map(({ options }) => options)
  }

  /** Presses the back button. */
  back() {
    this.tell('App', 'backButton', { canGoBack: true })
  }

  /** Tells the app of an event. */
  tell(plugin: string, event: string, data: unknown) {
    const name = `${plugin} ${event}`
    const listeners = this.#listeners.get(name)
    if (!listeners) this.#kept.set(name, [...(this.#kept.get(name) ?? []), data])
    for (const callbackId of listeners ?? []) this.#answer({ callbackId, save: true, success: true, data })
  }

  async #hear(call: Call) {
    const { callbackId, pluginId, methodName, options } = call
    if (methodName === 'addListener') return this.#addListener(pluginId, options.eventName!, callbackId)
    if (methodName === 'removeListener') return this.#removeListener(pluginId, options)
    this.#calls.push(call)
    const answer = this.#answers[pluginId]?.[methodName]
    if (!answer) return this.unanswered.push(nameOf(call))
    try {
      this.#answer({ callbackId, success: true, data: await answer(options) })
    } catch (error) {
      this.#answer({ callbackId, success: false, error: { message: String(error) } })
    }
  }

  #addListener(plugin: string, event: string, callbackId: string) {
    const name = `${plugin} ${event}`
    this.#listeners.set(name, [...(this.#listeners.get(name) ?? []), callbackId])
    const kept = this.#kept.get(name) ?? []
    this.#kept.delete(name)
    for (const data of kept) this.tell(plugin, event, data)
  }

  #removeListener(plugin: string, { eventName, callbackId }: Call['options']) {
    const name = `${plugin} ${eventName}`
    const others = this.#listeners.get(name)?.filter((id) => id !== callbackId)
    if (others?.length) this.#listeners.set(name, others)
    else this.#listeners.delete(name)
  }

  #answer(reply: object) {
    this.#lastAnswer = this.#lastAnswer
      .then(() => this.page.evaluate((reply) => Reflect.get(window, 'Capacitor').fromNative(reply), reply))
      // The page has gone meanwhile.
      .catch(() => {})
  }

  /** Android's server of the app's own files, which also carries out the calls that leave the phone. */
  async #serve(route: Route) {
    const request = route.request()
    const { pathname } = new URL(request.url())
    if (pathname.startsWith('/_capacitor_http_interceptor_'))
      return answerRequest(request).then(
        (reply) => route.fulfill(reply),
        () => route.abort('connectionrefused'),
      )
    // A document that takes the place of another finds nobody's listeners.
    if (request.isNavigationRequest()) this.#listeners.clear()
    const path = join(this.folder, pathname.includes('.') ? pathname : 'index.html')
    return route.fulfill(existsSync(path) ? { path } : { status: 404 })
  }
}

/** The app goes on without what a newer plug-in has renamed, so that a journey alone may not show it. */
function refuseToPlayWhatIsGone(answers: Answers, plugins: readonly InstalledPlugin[]) {
  const known = new Set(plugins.flatMap(({ name, methods }) => methods.map((method) => `${name}.${method.name}`)))
  for (const [plugin, methods] of Object.entries(answers))
    for (const method of Object.keys(methods))
      if (!known.has(`${plugin}.${method}`)) throw new Error(`No installed plug-in has ${plugin}.${method}`)
}

const nameOf = ({ pluginId, methodName }: Call) => `${pluginId}.${methodName}`
