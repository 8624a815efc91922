import { Token } from '#core/locator/service-locator.ts'
import { importInReach } from '#core/platform/index.ts'
import type { Analytics, Conversions } from './analytics.ts'
import type { CrashReport, CrashReports } from './crash-reports.ts'
import type { Customer, CustomerReports, Introduction } from './customer-reports.ts'
import type { OutsideServices, Surroundings } from './outside-services.ts'
import { quietly } from './quietly.ts'
import type { SessionRecording } from './session-recording.ts'

type Report = (services: OutsideServices) => unknown
type Edges = [number, number, number, number]

/** In ms. What a customer does is reported when the screen that they have opened with it has been drawn. */
const drawingTime = 500

/**
 * Everything that the app tells outside services. Their clients are loaded by `start`, so that the first page needn't wait
 * for them; what is reported until then is kept, in order. Reporting never fails.
 */
export class Reports implements Analytics, Conversions, CrashReports, CustomerReports, SessionRecording {
  readonly #surroundings: Surroundings
  #services?: OutsideServices
  #isStarted = false
  readonly #kept: (() => void)[] = []
  #isSendingSoon = false

  constructor(surroundings: Surroundings) {
    this.#surroundings = surroundings
    // The app may not come back.
    surroundings.phone.lifeCycle.listen(() => this.#sendKept())
  }

  /** Loads the clients, however long it takes to find a network for it. */
  async start() {
    if (this.#isStarted) return
    this.#isStarted = true
    const { openOutsideServices } = await importInReach(() => import('./outside-services.ts'))
    this.#services = await openOutsideServices(this.#surroundings)
    this.#sendKept()
  }

  trackEvent(name: string, properties?: Readonly<Record<string, unknown>>) {
    // An event may be kept for a while. It still happened now.
    const event = { time: Date.now() / 1000, ...properties }
    this.#reportSoon('trackEvent', ({ productAnalytics }) => productAnalytics.trackEvent(name, event))
  }

  logAnalyticsEvent(name: string) {
    this.#reportSoon('logAnalyticsEvent', ({ mobileAnalytics }) => mobileAnalytics.logEvent({ name }))
  }

  logAttributionEvent(eventName: string, eventValues: Readonly<Record<string, unknown>> | null = null) {
    this.#reportSoon('logAttributionEvent', ({ attribution }) => attribution.logEvent({ eventName, eventValues }))
  }

  record(report: CrashReport) {
    this.#report('record', ({ errors }) => errors.record(report))
    this.#report('record', ({ crashes }) => crashes?.record(report))
    // The app may not get as far as its first page.
    void this.start()
  }

  assignUser(customer: Customer, introduction?: Introduction) {
    this.#report('assignUser', ({ identity }) => identity.assignUser(customer, introduction))
  }

  unAssignUser() {
    return new Promise<void>((resolve) => {
      this.#report('unAssignUser', ({ identity }) => resolve(identity.unAssignUser()))
    })
  }

  /** Nobody is signed in as the app starts. */
  welcomeVisitor() {
    this.#report('welcomeVisitor', ({ identity }) => identity.welcomeVisitor())
  }

  /** The phone has been given a new push token, and it is stored. */
  renewPushToken() {
    const { messaging, log } = this.#surroundings
    void quietly('renewPushToken', async () => {
      const isTaken = await messaging.renewPushToken()
      if (isTaken !== undefined) log.logInformation(`Iterable Token Update: ${isTaken}`)
    })
  }

  tagScreenName(key: string) {
    this.#reportSoon('tagScreenName', ({ recorder }) => recorder.tagScreenName({ key }))
  }

  cover({ left, top, right, bottom }: Parameters<SessionRecording['cover']>[0]) {
    // Android counts its own pixels.
    const scale = this.#surroundings.phone.name === 'android' ? devicePixelRatio : 1
    const [x0, y0, x1, y1] = [left, top, right, bottom].map((edge) => Math.trunc(edge * scale)) as Edges
    this.#report('cover', ({ recorder }) => recorder.occludeRectWithCoordinates({ x0, y0, x1, y1 }))
  }

  allowShortBreakForAnotherApp(key: boolean) {
    const report: Report = ({ recorder }) => recorder.allowShortBreakForAnotherApp({ key })
    // The other app may already be on its way. Being back has time.
    if (key) this.#report('allowShortBreakForAnotherApp', report)
    else this.#reportSoon('allowShortBreakForAnotherApp', report)
  }

  #reportSoon(name: string, report: Report) {
    this.#kept.push(() => void quietly(name, () => report(this.#services!)))
    if (this.#isSendingSoon) return
    this.#isSendingSoon = true
    this.#surroundings.clock.after(drawingTime, () => {
      this.#isSendingSoon = false
      this.#sendKept()
    })
  }

  #report(name: string, report: Report) {
    this.#kept.push(() => void quietly(name, () => report(this.#services!)))
    this.#sendKept()
  }

  #sendKept() {
    if (this.#services) for (const send of this.#kept.splice(0)) send()
  }
}

/** The app's only one: everybody else asks for the side of it that they need. */
export const reports = new Token<Reports>('Reports')
