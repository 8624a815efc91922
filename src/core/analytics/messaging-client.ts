import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, ApiError, path } from '#core/network/index.ts'
import type { PlatformName } from '#core/platform/index.ts'
import type { Of } from '#core/values/index.ts'

interface Surroundings {
  /** Leads to the service and carries the app's key. */
  readonly api: ApiClient
  readonly platform: PlatformName
  /** By which name the service knows the app. */
  readonly applicationNames: Readonly<Record<'android' | 'ios', string>>
  /** Where the phone can be reached, if notifications are allowed. */
  readonly pushToken: () => Promise<string | null>
}

/** The service for marketing messages. It knows customers by their e-mail address. */
export class MessagingClient {
  readonly #surroundings: Surroundings
  #email?: string

  constructor(surroundings: Surroundings) {
    this.#surroundings = surroundings
  }

  /** Names the customer and, where notifications are allowed, the phone. Answers what the service has taken. */
  async updateMessagingUser(email: string) {
    this.#email = email
    const isUpdated = await this.#post(path`users/update`, { email, preferUserId: false, mergeNestedObjects: false })
    const token = isUpdated && (await this.#surroundings.pushToken())
    // The customer may have signed out meanwhile.
    const hasToken = !!token && email === this.#email && (await this.#registerDeviceToken(email, token))
    return { isUpdated, hasToken }
  }

  /** The phone can be reached by a new token. Answers whether the service has taken it, if anybody is signed in. */
  async renewPushToken() {
    return this.#email ? (await this.updateMessagingUser(this.#email)).hasToken : undefined
  }

  forgetUser() {
    this.#email = undefined
  }

  /** The newest notifications for this address. */
  getInAppMessages<Messages>(email: string, count: number, messages: Of<Messages>): Promise<Messages> {
    const { api, platform, applicationNames } = this.#surroundings
    const isIos = platform === 'ios'
    const packageName = isIos ? applicationNames.ios : applicationNames.android
    const query = { email, count, platform: isIos ? 'iOS' : 'Android', packageName }
    return api.get(path`inApp/getMessages`, messages, { query })
  }

  /** These answer whether the service has taken the report. An address that isn't known is left out. */
  trackPushOpen(email: string | undefined, push: { messageId: string; campaignId: number }) {
    return this.#post(path`events/trackPushOpen`, { email, createdAt: now(), ...push })
  }

  trackInAppOpen(email: string, messageId: string) {
    return this.#post(path`events/trackInAppOpen`, { email, createdAt: now(), messageId })
  }

  consumeInAppMessage(email: string, messageId: string) {
    return this.#post(path`events/inAppConsume`, { email, messageId, deleteAction: 'Swipe' })
  }

  async #registerDeviceToken(email: string, token: string) {
    const { platform, applicationNames } = this.#surroundings
    if (platform === 'unknown') return false
    const device =
      platform === 'android'
        ? { platform: 'GCM', applicationName: applicationNames.android, token }
        : { platform: 'APNS', applicationName: applicationNames.ios, token: token.toLowerCase() }
    return this.#post(path`users/registerDeviceToken`, { email, preferUserId: false, device })
  }

  /** Whether the service has done it. A refusal is an answer like any other. */
  async #post(path: string, body: object) {
    const { body: answer } = await this.#surroundings.api.post(path, body).catch((error: unknown) => {
      if (error instanceof ApiError && error.response) return error.response
      throw error
    })
    const { code, msg } = Object(answer) as { code?: unknown; msg?: unknown }
    if (code !== 'Success') console.error(`The messaging service refuses ${path}: ${code} ${msg}`)
    return code === 'Success'
  }
}

/** In seconds. */
const now = () => Math.round(Date.now() / 1000)

export const messagingClient = new Token<MessagingClient>('MessagingClient')
