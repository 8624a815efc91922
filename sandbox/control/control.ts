import { userOf } from '../marketplace/accounts.ts'
import { refusal } from '../wire.ts'
import type { World } from '../world.ts'
import type { Disturbance } from './line.ts'

/** What a person does on the page `/sandbox`, for tests. */
export class Control {
  constructor(
    private readonly world: World,
    /** Everything as it was at the start. */
    readonly reset: () => void,
  ) {}

  /** Everything that outside services were told, and the mails that went out, in order of arrival. */
  get reports() {
    return this.world.reports.all
  }

  get isOffline() {
    return this.world.line.isOffline
  }

  set isOffline(isOffline: boolean) {
    this.world.line.isOffline = isOffline
  }

  /** Makes some calls fail, come back garbled, or take their time. The newest disturbance that fits a call counts. */
  disturb(call: string, disturbance: Omit<Disturbance, 'call'>) {
    this.world.line.disturbances.unshift({ call, ...disturbance })
  }

  calm() {
    this.world.line.disturbances.length = 0
  }

  /** Sets something that a panel of the page offers. */
  choose(panel: string, row: string, setting: string, choice: string) {
    const found = this.world.panels
      .find(({ title }) => title === panel)
      ?.rows()
      .find(({ name }) => name === row)
      ?.settings.find(({ name }) => name === setting)
    if (!found?.choices.includes(choice)) throw refusal(404, { message: 'There is no such choice.' })
    found.choose(choice)
  }

  /** Remote configuration's entries by name. */
  get remoteEntries() {
    return this.world.remoteEntries
  }

  /** Signs a customer in without the app: the identifier to send, and the account to store. */
  signIn(email = 'customer@example.com') {
    const customer = this.world.customers.withEmail(email)
    if (!customer) throw refusal(404, { message: 'Nobody has this e-mail address.' })
    return { identifier: this.world.visitors.welcome(customer.id), user: userOf(customer) }
  }
}
