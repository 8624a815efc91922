import { browserPhone } from './browser-phone.ts'
import { nativePhone } from './native-phone.ts'
import type { Phone } from './phone.ts'

/** Stands in the page before any script of the app runs, and only on a phone. */
const bridge = (globalThis as { Capacitor?: { getPlatform(): string } }).Capacitor
const platform = bridge?.getPlatform()

/** The phone that the app runs on: the one place that chooses between the real one and a browser's. */
export const phone: Phone = platform === 'android' || platform === 'ios' ? nativePhone(platform) : browserPhone
