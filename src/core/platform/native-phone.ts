import { nativeEntryLinks } from './native-entry-links.ts'
import { nativeVault } from './native-vault.ts'
import type { ConnectivityKind, Phone } from './phone.ts'
import { remember } from './remember.ts'
import { subscription } from './subscription.ts'

// Plug-ins are loaded when first used. They must not be handed through a promise themselves: whatever one is asked for,
// `then` included, it takes for a call to the phone.
const app = () => import('@capacitor/app')
const device = () => import('@capacitor/device')
const haptics = () => import('@capacitor/haptics')
const keyboard = () => import('@capacitor/keyboard')
const network = () => import('@capacitor/network')
const own = () => import('./own-plugins.ts')

const kinds: Readonly<Record<string, ConnectivityKind>> = { wifi: 'wifi', cellular: 'mobile', none: 'none' }
const connectivityKind = (status: { connectionType: string }) => kinds[status.connectionType] ?? 'other'

async function battery() {
  const { Device } = await device()
  const { batteryLevel, isCharging = false } = await Device.getBatteryInfo()
  if (batteryLevel === undefined) throw new Error('The phone says nothing about its battery.')
  return { level: Math.round(batteryLevel * 100), isCharging }
}

/** The phone's services, as Capacitor's plug-ins and two of the app's own offer them. */
export const nativePhone = (name: 'android' | 'ios'): Phone => ({
  name,

  appInfo: remember(async () => {
    const { App } = await app()
    const info = await App.getInfo()
    return { name: info.name, packageName: info.id, version: info.version, buildNumber: info.build }
  }),

  device: remember(async () => {
    const { Device } = await device()
    const { manufacturer, model, osVersion, androidSDKVersion: sdkLevel, name, isVirtual } = await Device.getInfo()
    return { manufacturer, model, osVersion, sdkLevel, name, isPhysical: !isVirtual }
  }),

  battery: {
    level: async () => (await battery()).level,
    async state() {
      const { level, isCharging } = await battery()
      return isCharging ? (level === 100 ? 'full' : 'charging') : 'discharging'
    },
    async isInSaveMode() {
      const { BatterySaver } = await own()
      return (await BatterySaver.isInSaveMode()).value
    },
  },

  signal: {
    async read() {
      const { SignalStrength } = await own()
      return SignalStrength.getSignalStrength()
    },
  },

  lifeCycle: {
    listen: (listener) =>
      subscription(async () => {
        const { App } = await app()
        return Promise.all([
          App.addListener('resume', () => listener('resumed')),
          App.addListener('pause', () => listener('paused')),
        ])
      }),
  },

  entryLinks: nativeEntryLinks(app),

  connectivity: {
    async kind() {
      const { Network } = await network()
      return connectivityKind(await Network.getStatus())
    },
    listen: (listener) =>
      subscription(async () => {
        const { Network } = await network()
        return [await Network.addListener('networkStatusChange', (status) => listener(connectivityKind(status)))]
      }),
  },

  vault: nativeVault(name),

  keyboard: {
    listen: (listener) =>
      subscription(async () => {
        const { Keyboard } = await keyboard()
        return Promise.all([
          Keyboard.addListener('keyboardDidShow', () => listener(true)),
          Keyboard.addListener('keyboardDidHide', () => listener(false)),
        ])
      }),
  },

  haptics: {
    async impact(strength) {
      const { Haptics, ImpactStyle } = await haptics()
      // Some phones have nothing to vibrate with.
      await Haptics.impact({ style: strength === 'light' ? ImpactStyle.Light : ImpactStyle.Medium }).catch(() => {})
    },
  },

  backButton: {
    listen: (listener) =>
      subscription(async () => {
        const { App } = await app()
        return [await App.addListener('backButton', listener)]
      }),
    async leaveApp() {
      const { App } = await app()
      await App.minimizeApp()
    },
  },
})
