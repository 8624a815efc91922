import type { Clock } from '#core/controller/index.ts'
import { type ApiClient, type LogWriter, path } from '#core/network/index.ts'
import type { Phone } from '#core/platform/index.ts'
import type { Attribution } from './attribution.ts'
import type { Customer, InformedService, Introduction } from './customer-reports.ts'
import type { MessagingClient } from './messaging-client.ts'
import type { FraudDetection, Recorder } from './phone-services.ts'
import type { ProductAnalytics } from './product-analytics.ts'
import { quietly } from './quietly.ts'
import type { SentryReports } from './sentry-reports.ts'

interface Services {
  readonly productAnalytics: ProductAnalytics
  readonly errors: SentryReports
  readonly recorder: Recorder
  /** Whether the recorder may know the customer's address. */
  readonly isEmailRecorded: boolean
  readonly messaging: MessagingClient
  readonly fraudDetection: FraudDetection
  readonly attribution: Attribution
  readonly api: ApiClient
  readonly log: Pick<LogWriter, 'logInformation'>
  readonly phone: Phone
  readonly clock: Clock
}

/** How long one service may keep the next one waiting. */
const patience = 10_000

/** Tells the outside services who the customer is, one after another. */
export class Identity {
  readonly #services: Services
  #last: Promise<void> = Promise.resolve()
  /** Ends with the customer's log-out. */
  #stay = new AbortController()

  constructor(services: Services) {
    this.#services = services
  }

  assignUser(customer: Customer, introduction: Introduction = {}) {
    const { signal } = this.#stay
    this.#last = this.#last.then(() => this.#introduce(customer, introduction, signal))
  }

  unAssignUser() {
    const { productAnalytics, errors, recorder, messaging, fraudDetection, attribution } = this.#services
    this.#stay.abort()
    this.#stay = new AbortController()
    // The next customer needn't wait for a service that hung with this one.
    this.#last = Promise.resolve()
    productAnalytics.reset()
    errors.setUser(null)
    messaging.forgetUser()
    void quietly('unsetFraudUserId', () => fraudDetection.unsetUserId())
    void quietly('unsetRecordedUser', () => recorder.unsetUserIdentity())
    void quietly('unsetAttributedUser', () => attribution.forgetUser())
  }

  /** Nobody is signed in. iOS would ask the visitor, who has no reason to say yes yet. */
  async welcomeVisitor() {
    const { phone, attribution } = this.#services
    if (phone.name === 'android') await attribution.start()
  }

  async #introduce({ id, email }: Customer, { isNew = false, to }: Introduction, signal: AbortSignal) {
    const { fraudDetection } = this.#services
    const userId = String(id)
    const steps: Readonly<Record<InformedService, () => unknown>> = {
      analytics: () => this.#inTime(this.#identify(userId, isNew)),
      recording: () => this.#inTime(this.#nameInRecording(userId, email)),
      messaging: () => email && this.#inTime(this.#nameInMessaging(email)),
      fraudDetection: () => this.#inTime(fraudDetection.setUserId({ userId })),
      attribution: () => this.#attribute(userId, signal),
    }
    for (const [service, tell] of Object.entries(steps)) {
      if (signal.aborted) return
      if (!to || to.includes(service as InformedService)) await quietly(`assignUser: ${service}`, tell)
    }
  }

  async #identify(userId: string, isNew: boolean) {
    const { productAnalytics, errors, api } = this.#services
    errors.setUser(userId)
    // What the visitor did belongs to the customer. As soon as they are identified, the visitor's id is gone.
    const link = isNew && api.post(path`tracking`, { userId, distinctId: productAnalytics.distinctId })
    productAnalytics.identify(userId)
    await link
  }

  async #nameInRecording(userId: string, email: Customer['email']) {
    const { recorder, isEmailRecorded } = this.#services
    await recorder.setUserIdentity({ userId })
    if (email && isEmailRecorded) await recorder.setUserProperty({ key: 'email', value: email })
  }

  async #nameInMessaging(email: string) {
    const { messaging, log } = this.#services
    const { isUpdated, hasToken } = await messaging.updateMessagingUser(email)
    log.logInformation(`Iterable User Update: ${isUpdated} Iterable Push Token: ${hasToken}`)
  }

  async #attribute(userId: string, signal: AbortSignal) {
    const { attribution, productAnalytics } = this.#services
    const isAllowed = await attribution.askForConsent()
    if (signal.aborted) return
    const installationId = await this.#inTime(attribution.start(userId))
    if (signal.aborted) return
    await this.#inTime(attribution.postAttributionDevice(userId, installationId))
    if (signal.aborted) return
    productAnalytics.trackEvent('ATT Preferences Changed', { value: isAllowed ? 'Enabled' : 'Disabled' })
  }

  /** Waits for a service, but not for long: it may hang. What it was asked to do still goes on. */
  #inTime<T>(work: Promise<T>) {
    return new Promise<T>((resolve, reject) => {
      const relax = this.#services.clock.after(patience, () => reject(new Error('The service takes too long')))
      work.then(resolve, reject).finally(relax)
    })
  }
}
