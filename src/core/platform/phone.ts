import type { Release } from '#core/controller/index.ts'

export type PlatformName = 'android' | 'ios' | 'unknown'

interface AppInfo {
  readonly name: string
  readonly packageName: string
  readonly version: string
  /** Empty where the app is no installed package. */
  readonly buildNumber: string
}

interface DeviceInfo {
  readonly manufacturer: string
  readonly model: string
  readonly osVersion: string
  /** What Android calls its SDK level. */
  readonly sdkLevel?: number
  /** As its owner has named it, where the system tells. */
  readonly name?: string
  /** False in an emulator. */
  readonly isPhysical: boolean
}

export type BatteryState = 'full' | 'charging' | 'discharging'

export interface Battery {
  /** In percent. */
  level(): Promise<number>
  state(): Promise<BatteryState>
  isInSaveMode(): Promise<boolean>
}

/** What the phone measures of its antennas, as its own code names it. */
interface SignalMeter {
  read(): Promise<Readonly<Record<string, unknown>> | null>
}

/** `resumed`: the app comes back to the foreground. Its start is no resume. */
export type LifeCycleState = 'resumed' | 'paused'

export interface LifeCycle {
  listen(listener: (state: LifeCycleState) => void): Release
}

/** Links that open the app. */
export interface EntryLinks {
  /** The one that started it. */
  launchLink(): Promise<string | null>
  /** Those that come while it runs; the one that started it isn't among them. */
  listen(listener: (link: string) => void): Release
}

export type ConnectivityKind = 'bluetooth' | 'wifi' | 'ethernet' | 'mobile' | 'vpn' | 'other' | 'none'

/** Which kind of network the phone is in. That says nothing about what can be reached through it. */
interface Connectivity {
  kind(): Promise<ConnectivityKind>
  listen(listener: (kind: ConnectivityKind) => void): Release
}

/** Where the secured box lies: its key, which never leaves the device, and its sealed entries. */
export interface Vault {
  /** The same one for every caller, made at the first call ever. */
  key(): Promise<CryptoKey>
  get(name: string): Promise<string | null>
  set(name: string, sealed: string): Promise<void>
  remove(names: readonly string[]): Promise<void>
  /** Hears of what other windows of the app write and remove. */
  onChangedElsewhere(listener: () => void): void
}

export interface Keyboard {
  /** Tells whether the keyboard on the screen is shown, at each change. */
  listen(listener: (isShown: boolean) => void): Release
}

/** Felt, never waited for: where the phone can't, nothing happens. */
export interface Haptics {
  impact(strength: 'light' | 'medium'): void
}

/** Android's back button, and the way out of the app. */
interface BackButton {
  listen(listener: () => void): Release
  leaveApp(): void
}

/** The services of the phone that the app runs on. In a browser each has a version that does what a browser can. */
export interface Phone {
  readonly name: PlatformName
  /** Asked once, then remembered. */
  appInfo(): Promise<AppInfo>
  device(): Promise<DeviceInfo>
  readonly battery: Battery
  readonly signal: SignalMeter
  readonly lifeCycle: LifeCycle
  readonly entryLinks: EntryLinks
  readonly connectivity: Connectivity
  readonly vault: Vault
  readonly keyboard: Keyboard
  readonly haptics: Haptics
  readonly backButton: BackButton
}
