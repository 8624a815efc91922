import { type Clock, systemClock } from '#core/controller/lifetime.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { Phone } from '#core/platform/index.ts'
import { DateTime, type ValueOf } from '#core/values/index.ts'
import type { ApiClient } from './api-client.ts'
import { LogEntry, type LogType } from './log-entry.ts'

/** Writes to the marketplace's log, which support reads. It never fails, and nobody waits for it. */
export interface LogWriter {
  logInformation(message: string): void
  logError(message: string): void
}

interface Surroundings {
  readonly api: ApiClient
  readonly phone: Phone
  readonly customer: () => Promise<{ readonly id: number; readonly isAdvisor: boolean | null } | null>
  readonly clock?: Clock
}

const notApplicable = 'Not Applicable'

/** Sends each line at once, with a snapshot of the device. What can't be read of it is left open, or says so. */
export class ClientLogSender implements LogWriter {
  readonly #surroundings: Surroundings

  constructor(surroundings: Surroundings) {
    this.#surroundings = surroundings
  }

  logInformation(message: string) {
    void this.#send(message, 'information')
  }

  logError(message: string) {
    void this.#send(message, 'error')
  }

  async #send(message: string, level: ValueOf<typeof LogType>) {
    try {
      const entry = await this.#describe(message, level)
      await this.#surroundings.api.post('v2/logs', { event: entry.toJson() })
    } catch {
      // Reporting this would be one more line to send, and so on without end.
    }
  }

  async #describe(message: string, logType: ValueOf<typeof LogType>) {
    const { phone, customer, clock = systemClock } = this.#surroundings
    const clientTime = DateTime.local(clock.now()).toJson()
    const errors: string[] = []
    const battery = <T>(reading: Promise<T>, missing: T) =>
      reading.catch((error) => {
        errors.push(String(error))
        return missing
      })
    const orNull = <T>(reading: Promise<T>) => reading.catch(() => null)

    const [app, device, signal, level, state, isSaveMode, user] = await Promise.all([
      orNull(phone.appInfo()),
      orNull(phone.device()),
      orNull(phone.signal.read()),
      battery(phone.battery.level(), 0),
      battery<string>(phone.battery.state(), 'unknown'),
      battery(phone.battery.isInSaveMode(), false),
      orNull(customer()),
    ])
    const isAndroid = phone.name === 'android'
    const measured = device?.isPhysical ? signal : null

    return new LogEntry({
      appType: 'consumer',
      logType,
      userId: user ? String(user.id) : notApplicable,
      message,
      errors,
      platform: 'ClientSide',
      clientTime,
      appVersion: app?.version ?? 'unknown',
      appBuildNumber: app?.buildNumber ?? 'unknown',
      os: isAndroid ? 'android' : 'ios',
      osVersion: device?.osVersion ?? 'unknown',
      manufacturer: device?.manufacturer ?? 'unknown',
      deviceModel: device ? `${device.model} (${device.isPhysical ? 'Device' : 'Emulator'})` : 'unknown',
      isCritical: 'NonCritical',
      carrier: String(signal?.carrier || 'Unknown'),
      source: isAndroid ? 'Android-App' : 'IOS-App',
      userType: user?.isAdvisor == null ? 'Anonymous' : user.isAdvisor ? 'Advisor' : 'Consumer',
      wifiStrength: measured
        ? `wifi - ${measured.wifi}(${measured.minWiFiSignal}...${measured.maxWiFiSignal})`
        : notApplicable,
      networkStrength: measured
        ? `cellular (${measured.carrier ?? null}) - ${measured.cellular}(${measured.minCellularSignal}...${measured.maxCellularSignalKey})`
        : notApplicable,
      batteryState: state,
      batteryLevel: String(level),
      networkType: `Used network type: ${signal ? `ConnectionType.${connectionOf(signal.connectionType)}` : 'unknown'}`,
      isSaveMode,
    })
  }
}

const connectionOf = (type: unknown) => (type === 'wifi' || type === 'cellular' ? type : 'none')

export const logWriter = new Token<LogWriter>('LogWriter')
