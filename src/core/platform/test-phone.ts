import { Listeners } from '#core/controller/index.ts'
import type { BatteryState, ConnectivityKind, LifeCycleState, Phone, PlatformName, Vault } from './phone.ts'

/** An Android phone in the hands of a test. */
export class TestPhone implements Phone {
  name: PlatformName = 'android'
  appInfo = async () => ({ name: 'Vixo', packageName: 'com.malvora.vixo', version: '4.2.0', buildNumber: '512' })
  device = async () => ({ manufacturer: 'Acme', model: 'One', osVersion: '14', sdkLevel: 34, isPhysical: true })
  battery = {
    level: async () => 80,
    state: async (): Promise<BatteryState> => 'discharging',
    isInSaveMode: async () => false,
  }
  signal = { read: async (): Promise<Record<string, unknown> | null> => null }
  vault = new TestVault()

  readonly lifeCycle = new Happening<LifeCycleState>()
  readonly entryLinks = Object.assign(new Happening<string>(), { launchLink: async (): Promise<string | null> => null })
  readonly connectivity = new TestConnectivity()
  readonly keyboard = new Happening<boolean>()
  readonly backButton = Object.assign(new Happening<void>(), { leaveApp: () => {} })
  readonly haptics = { impact: () => {} }
}

/** Something that happens when the test says so. */
class Happening<What> extends Listeners<What> {
  happen(what: What) {
    this.tell(what)
  }
}

class TestConnectivity extends Happening<ConnectivityKind> {
  #kind: ConnectivityKind = 'wifi'

  async kind() {
    return this.#kind
  }

  override happen(kind: ConnectivityKind) {
    this.#kind = kind
    super.happen(kind)
  }
}

/** A vault that the test can look into. */
export class TestVault implements Vault {
  readonly entries = new Map<string, string>()
  #key = newKey()

  key() {
    return this.#key
  }

  loseKey() {
    this.#key = newKey()
  }

  async get(name: string) {
    return this.entries.get(name) ?? null
  }

  async set(name: string, sealed: string) {
    this.entries.set(name, sealed)
  }

  async remove(names: readonly string[]) {
    for (const name of names) this.entries.delete(name)
  }

  onChangedElsewhere(listener: () => void) {
    this.changeElsewhere = listener
  }

  changeElsewhere = () => {}
}

const newKey = () => crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
