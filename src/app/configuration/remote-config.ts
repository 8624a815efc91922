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

/** Reads the remote configuration. All readers share one fetch, and a slow one counts at the next launch. */
export class RemoteConfigClient {
  #fetched?: Promise<void>

  constructor(
    private readonly service: RemoteConfigService,
    private readonly clock: Clock = systemClock,
  ) {}

  async read(entry: string): Promise<string> {
    this.#fetched ??= this.#fetch()
    await this.#fetched
    return this.service.read(entry)
  }

  #fetch() {
    return within(longestWait, this.service.fetch(), this.clock).catch(() => {})
  }
}
