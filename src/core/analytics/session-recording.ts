import { Token } from '#core/locator/service-locator.ts'

/** Tells the service that records what happens on the screen. Nobody waits for it. */
export interface SessionRecording {
  tagScreenName(name: string): void
  /** Keeps a rectangle of the window out of the recording. It is given in CSS pixels. */
  cover(area: { left: number; top: number; right: number; bottom: number }): void
  /** Whether the recording goes on when the customer comes back from another app after a short while. */
  allowShortBreakForAnotherApp(isAllowed: boolean): void
}

export const sessionRecording = new Token<SessionRecording>('SessionRecording')
