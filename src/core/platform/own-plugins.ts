import { registerPlugin } from '@capacitor/core'

// The two plug-ins that the app's own Android and iOS projects bring along.

export const SignalStrength = registerPlugin<{
  getSignalStrength(): Promise<Record<string, unknown> | null>
}>('com.malvora.signal_strength')

export const BatterySaver = registerPlugin<{ isInSaveMode(): Promise<{ value: boolean }> }>('BatterySaver')
