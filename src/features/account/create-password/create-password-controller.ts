import { type Clock, type Emit, OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { failureOf, reportFault, UnauthorizedError } from '#core/network/index.ts'
import type { UserAccounts } from '#data/customer/user-accounts.ts'
import type { UserAccount } from '#data/models/account.ts'
import type { Arrival } from '../arrival/arrival.ts'

type CreatePasswordEvent =
  | { type: 'opened' }
  | { type: 'submitted'; email: string; password: string }
  /** What the page is stuck with. */
  | { type: 'retried' }

interface CreatePasswordState {
  /** "stuck" is where the customer can't do anything until a request has worked, "signedOut" where none ever will. */
  readonly step: 'loading' | 'loaded' | 'saving' | 'stuck' | 'signedOut'
  /** The account as the marketplace has it, whatever is typed. */
  readonly user?: UserAccount
  readonly saveFailed?: OneShot<unknown>
  /** Whether the customer may go on. Otherwise they are signed out. */
  readonly ended?: OneShot<boolean>
}

interface Services {
  readonly accounts: UserAccounts
  readonly arrival: Arrival
}

/**
 * Gives an account that was opened by phone a password, and an e-mail if it has none. The marketplace has let the customer
 * in already, so whoever leaves before the end is signed out.
 */
export class CreatePasswordController extends ScreenController<CreatePasswordEvent, CreatePasswordState> {
  #saved?: UserAccount

  constructor({ accounts, arrival }: Services, userId: number, phoneNumber: string, clock?: Clock) {
    super({ step: 'loading' }, clock)
    this.lifetime.own(arrival)
    arrival.begin()

    const load = async (emit: Emit<CreatePasswordState>) => {
      emit({ step: 'loading' })
      try {
        emit({ step: 'loaded', user: await accounts.refreshCurrentUser(userId) })
      } catch (error) {
        reportFault(error)
        emit({ step: error instanceof UnauthorizedError ? 'signedOut' : 'stuck' })
      }
    }
    this.handle({
      opened: (_, emit) => load(emit),
      submitted: whenIdle(async ({ email, password }, emit) => {
        const { user } = this.state
        if (!user) return
        emit({ step: 'saving', user })
        try {
          this.#saved = await accounts.updateUser(
            user.with({ phoneNumber, email: user.email || email.trim(), password }),
          )
        } catch (error) {
          if (error instanceof UnauthorizedError) return emit({ step: 'signedOut' })
          return emit({ step: 'loaded', user, saveFailed: failureOf(error) })
        }
        await this.#finish(arrival.enter(this.#saved), emit)
      }),
      retried: whenIdle((_, emit) => (this.#saved ? this.#finish(arrival.enter(this.#saved), emit) : load(emit))),
    })
  }

  async #finish(mayGoOn: Promise<boolean>, emit: Emit<CreatePasswordState>) {
    const user = this.#saved
    emit({ step: 'saving', user })
    try {
      emit({ step: 'saving', user, ended: new OneShot(await mayGoOn) })
    } catch (error) {
      reportFault(error)
      emit({ step: 'stuck', user })
    }
  }
}

export const createPasswordController = new Token<CreatePasswordController, [userId: number, phoneNumber: string]>(
  'CreatePasswordController',
)
