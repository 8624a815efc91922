import { type Clock, systemClock } from '#core/controller/index.ts'
import { within } from '#core/timing/index.ts'

/** Keeps configuration entries outside the app, and a copy of them on the device. */
export interface RemoteConfigService {
  /** Brings the copy up to date, unless that has happened a short while ago. */
  fetch(): Promise<void>
  /** An entry as the copy has it; empty when it doesn't. */
  read(entry: string): Promise<string>
}

const longestWait = 2000

/** Reads the remote configuration. All readers share one fetch. */
export class RemoteConfigClient {
  #fetching?: Promise<void>

  constructor(
    private readonly service: RemoteConfigService,
    private readonly clock: Clock = systemClock,
  ) {}

  /** For what the app can't start without: what comes late counts at the next launch. */
  async read(entry: string): Promise<string> {
    await within(longestWait, this.#fetch(), this.clock)
    return this.service.read(entry)
  }

  /** Waits for it at the app's first launch, which has nothing from before. */
  async readWhenThere(entry: string): Promise<string> {
    const soon = await this.read(entry)
    if (!soon) await this.#fetch()
    return soon || this.service.read(entry)
  }

  #fetch() {
    this.#fetching ??= this.service.fetch().catch(() => {})
    return this.#fetching
  }
}
