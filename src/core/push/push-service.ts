import { Token } from '#core/locator/service-locator.ts'

export type PushAuthorizationStatus = 'authorized' | 'denied' | 'notDetermined' | 'provisional' | 'ephemeral'

/** The phone's notifications: those that are pushed, those of a chat that runs in the background, and the app's badge. */
export interface PushService {
  /** Nothing where there are no push messages, as in a browser. */
  authorizationStatus(): Promise<PushAuthorizationStatus | null>
  /** The phone asks the customer, unless they have answered before. */
  requestPermission(): Promise<'authorized' | 'denied'>
  /**
   * Shown now, or at a moment of the phone's clock: phones stop an app's timers in the background. Says whether it could be
   * done, and never fails.
   */
  showChatNotification(title: string, body: string, at?: Date): Promise<boolean>
  /** Takes away what was shown, and what was still to come. */
  cancelChatNotification(): Promise<void>
  /** The number on the app's icon. */
  setBadge(count: number): Promise<void>
}

export const pushService = new Token<PushService>('PushService')
