import type { Release } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'

export type PushAuthorizationStatus = 'authorized' | 'denied' | 'notDetermined' | 'provisional' | 'ephemeral'

/** What a push message holds. It comes from outside. */
export type PushPayload = Readonly<Record<string, unknown>>

/** The phone's notifications: those that are pushed, those of a chat that runs in the background, and the app's badge. */
export interface PushService {
  /** Nothing where there are no push messages, as in a browser. */
  authorizationStatus(): Promise<PushAuthorizationStatus | null>
  /** The phone asks the customer, unless they have answered before. */
  requestPermission(): Promise<'authorized' | 'denied'>
  /** Where the phone can be reached; nothing while the customer doesn't allow notifications. */
  fetchPushToken(): Promise<string | null>
  /** Hears of every push message that the customer taps, also of the one that has started the app. */
  listenForTaps(listener: (payload: PushPayload) => void): Release
  /**
   * Shown now, or at a moment of the phone's clock: phones stop an app's timers in the background. Says whether it could be
   * done, and never fails.
   */
  showChatNotification(title: string, body: string, at?: Date): Promise<boolean>
  /** Takes away what was shown, and what was still to come. It never fails either. */
  cancelChatNotification(): Promise<void>
  /** The number on the app's icon. */
  setBadge(count: number): Promise<void>
}

export const pushService = new Token<PushService>('PushService')
