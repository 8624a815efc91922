import { version } from '../../../package.json'
import { browserVault } from './browser-vault.ts'
import type { Phone } from './phone.ts'

interface BrowserBattery {
  readonly level: number
  readonly charging: boolean
}

async function battery(): Promise<BrowserBattery> {
  const { getBattery } = navigator as { getBattery?(): Promise<BrowserBattery> }
  if (!getBattery) throw new Error('This browser says nothing about its battery.')
  return getBattery.call(navigator)
}

function on(target: EventTarget, events: readonly string[], run: () => void) {
  for (const event of events) target.addEventListener(event, run)
  return () => {
    for (const event of events) target.removeEventListener(event, run)
  }
}

const connectivityKind = () => (navigator.onLine ? 'other' : 'none')

export const browserPhone: Phone = {
  name: 'unknown',

  appInfo: async () => ({ name: 'Vixo', packageName: '', version, buildNumber: '' }),

  device: async () => ({
    manufacturer: navigator.vendor,
    model: navigator.userAgent,
    osVersion: 'unknown',
    isPhysical: true,
  }),

  battery: {
    level: async () => Math.round((await battery()).level * 100),
    async state() {
      const { level, charging } = await battery()
      return charging ? (level === 1 ? 'full' : 'charging') : 'discharging'
    },
    async isInSaveMode() {
      throw new Error('Browsers say nothing about saving energy.')
    },
  },

  signal: { read: async () => null },

  lifeCycle: {
    listen: (listener) =>
      on(document, ['visibilitychange'], () => listener(document.visibilityState === 'hidden' ? 'paused' : 'resumed')),
  },

  // The address bar is the page stack's business.
  entryLinks: { launchLink: async () => null, listen: () => () => {} },

  connectivity: {
    kind: async () => connectivityKind(),
    listen: (listener) => on(window, ['online', 'offline'], () => listener(connectivityKind())),
  },

  vault: browserVault,

  keyboard: {
    listen(listener) {
      const view = window.visualViewport
      if (!view) return () => {}
      // The keyboard takes its place from the visible part only. Bars that come and go are never that high.
      const isShown = () => document.documentElement.clientHeight - view.height * view.scale > 150
      let known = isShown()
      return on(view, ['resize'], () => {
        if (known !== isShown()) {
          known = !known
          listener(known)
        }
      })
    },
  },

  haptics: { impact: (strength) => void navigator.vibrate?.(strength === 'light' ? 10 : 20) },

  backButton: { listen: () => () => {}, leaveApp: () => {} },
}
