import type { MessagingClient } from '#core/analytics/index.ts'
import { quietly } from '#core/analytics/quietly.ts'
import type { Release } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { LogWriter } from '#core/network/index.ts'
import type { PushPayload, PushService } from '#core/push/push-service.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { MessagingPushPayload } from '#data/models/in-app-messages.ts'
import { type DeepLinkResult, type DeepLinkRouter, withoutSecrets } from './deep-link-router.ts'

interface Services {
  readonly push: Pick<PushService, 'listenForTaps'>
  readonly links: DeepLinkRouter
  readonly messaging: Pick<MessagingClient, 'trackPushOpen'>
  readonly user: StoredUser
  readonly log: LogWriter
}

/** Push messages that the customer taps lead to the same places as links. */
export class PushTaps {
  constructor(private readonly services: Services) {}

  handlePushes(found: (result: DeepLinkResult) => void): Release {
    return this.services.push.listenForTaps((payload) => void this.#open(payload, found))
  }

  async #open(payload: PushPayload, found: (result: DeepLinkResult) => void) {
    const { links, user, log } = this.services
    const { linkOfPush, readPushPayload } = await import('./push-payload.ts')
    const message = readPushPayload(payload)
    const link = linkOfPush(payload, message)
    const shown = link && withoutSecrets(link)
    log.logInformation(`_interceptPushDeepLinks: ${shown}`)

    const report = () => void quietly('handlePushNotificationTap', () => this.#recordPushOpen(message))
    const isVisitor = !(await user.hasStoredUser())
    if (!isVisitor) report()
    let mustSignIn = false
    if (link) {
      const follow = (result: DeepLinkResult) => {
        mustSignIn = isVisitor && result.needsSignIn
        // Whoever signs in for the page is named.
        found(mustSignIn ? { ...result, onSignInEnded: report } : result)
      }
      const failure = '_handlePushNotification: Unhandled error when processing deeplink for Uri='
      await links.follow(link, follow, `${failure}${shown}: `)
    }
    if (isVisitor && !mustSignIn) report()
  }

  async #recordPushOpen(message: MessagingPushPayload | undefined) {
    if (!message) return
    const { messageId, campaignId } = message
    const customer = await this.services.user.getStoredUser()
    await this.services.messaging.trackPushOpen(customer?.email ?? undefined, { messageId, campaignId })
  }
}

export const pushTaps = new Token<PushTaps>('PushTaps')
