import { registerPlugin } from '@capacitor/core'

// Plug-ins that the app's own Android and iOS projects bring along: see `native/`.

export const SignalStrength = registerPlugin<{
  getSignalStrength(): Promise<Record<string, unknown> | null>
}>('com.malvora.signal_strength')

export const BatterySaver = registerPlugin<{ isInSaveMode(): Promise<{ value: boolean }> }>('BatterySaver')

/** Only on iPhones. Answers with the address by which the page leads back, or with none when the customer has closed it. */
export const SignInPage = registerPlugin<{
  visit(page: { url: string; redirectUrl: string }): Promise<{ answer?: string }>
}>('SignInPage')
