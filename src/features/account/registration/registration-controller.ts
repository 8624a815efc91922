import type { Analytics, CustomerReports } from '#core/analytics/index.ts'
import { type Clock, type Emit, OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { ApiError, askSurely, isRefusal, reportFault } from '#core/network/index.ts'
import type { PlatformName } from '#core/platform/index.ts'
import type { UserAccounts } from '#data/customer/user-accounts.ts'
import { NewUser, UserAccount } from '#data/models/account.ts'
import type { Arrival } from '../arrival/arrival.ts'
import { type AuthRepository, LoginRefusedError, type Provider } from '../arrival/auth-repository.ts'
import { failureMessage, tryLater } from '../arrival/sign-in-messages.ts'
import type { SocialSignInService } from '../provider/social-sign-in-service.ts'
import type { UserAgreements } from '../session/user-agreements.ts'
import { accountExists, type RegistrationFailure, registrationFailure } from './registration-messages.ts'
import type { RegistrationReports } from './registration-reports.ts'

type WayIn =
  /** The customer has agreed to the legal texts. */
  { type: 'signUpPressed'; email: string; password: string } | { type: 'providerChosen'; provider: Provider }

type RegistrationEvent = { type: 'opened' } | WayIn

interface SignUpState {
  readonly loading: boolean
  readonly failure?: OneShot<RegistrationFailure>
  readonly signUpSuccess?: OneShot<true>
}

interface Services {
  readonly auth: Pick<AuthRepository, 'loginWithCredentials'>
  readonly accounts: UserAccounts
  readonly social: Pick<SocialSignInService, 'signIn'>
  readonly arrival: Arrival
  readonly agreements: UserAgreements
  readonly customerReports: CustomerReports
  readonly registrationReports: RegistrationReports
  readonly analytics: Analytics
  readonly platform: PlatformName
}

const registrationTypes: Record<PlatformName, string> = { ios: 'iOS', android: 'Android', unknown: '' }

/** Makes visitors customers, by e-mail and password or with an account that they have elsewhere. */
export class RegistrationController extends ScreenController<RegistrationEvent, SignUpState> {
  readonly #services: Services
  /** For whom there may be an account already, though no answer has said so. */
  #unansweredEmail?: string

  constructor(services: Services, clock?: Clock) {
    super({ loading: false }, clock)
    this.#services = services
    this.lifetime.own(services.arrival)

    // Two ways in at a time would be two customers.
    const signUp = whenIdle<WayIn, SignUpState>((event, emit) => {
      emit({ loading: true })
      return event.type === 'signUpPressed' ? this.#signUp(event, emit) : this.#signUpWith(event.provider, emit)
    })
    this.handle({
      opened: () => services.analytics.trackEvent('Registration Viewed'),
      signUpPressed: signUp,
      providerChosen: signUp,
    })
  }

  async #signUp({ email, password }: { email: string; password: string }, emit: Emit<SignUpState>) {
    const { accounts, agreements, arrival, customerReports, registrationReports, platform } = this.#services
    const newUser = new NewUser({ email: email.trim(), password, registrationType: registrationTypes[platform] })
    let user: UserAccount
    try {
      const created = await this.#create(newUser)
      if (!created) return emit({ loading: false, failure: new OneShot({ message: tryLater }) })
      user = created
    } catch (error) {
      reportFault(error)
      return emit({ loading: false, failure: new OneShot(registrationFailure(error)) })
    }

    // From here on there is an account, whatever else fails. An acceptance that is lost is asked for another time.
    arrival.begin()
    customerReports.assignUser(user, { isNew: true })
    await agreements.acceptUserAgreement(user.id).catch(() => false)
    const current = await accounts.fetchCurrentUser().catch(() => user)
    const isSignedIn = await arrival.settle(current.with({ isSocialLogin: false }))
    emit({ loading: false, signUpSuccess: isSignedIn ? signal() : undefined })
    await registrationReports.reportRegistration(user.id, 'email')
  }

  /** Null if the marketplace doesn't say what is wrong. */
  async #create(newUser: NewUser): Promise<UserAccount | null> {
    const { accounts, auth } = this.#services
    const { email, password } = newUser
    try {
      const create = () => accounts.createUser(newUser)
      const createAgain = () => {
        this.#unansweredEmail = email
        return create()
      }
      const { isValid, user } = await askSurely(create, this.lifetime.clock, createAgain)
      return isValid ? user : null
    } catch (error) {
      if (error instanceof ApiError && !isRefusal(error)) this.#unansweredEmail = email
      if (registrationFailure(error) !== accountExists || this.#unansweredEmail !== email) throw error
      // The account that is in the way is the one that was just asked for, if this password opens it.
      const result = await auth.loginWithCredentials(email, password).catch((refusal) => {
        throw refusal instanceof LoginRefusedError ? error : refusal
      })
      return new UserAccount({ id: result.userid, email })
    }
  }

  async #signUpWith(provider: Provider, emit: Emit<SignUpState>) {
    const { social, arrival, registrationReports } = this.#services
    try {
      const result = await social.signIn(provider, this.lifetime)
      const isSignedIn = result !== null && (await arrival.signUpWithProvider(result))
      emit({ loading: false, signUpSuccess: isSignedIn ? signal() : undefined })
      if (isSignedIn && result.isNewUser) void registrationReports.reportRegistration(result.userid, result.signUpType)
    } catch (error) {
      reportFault(error)
      const isTaken = error instanceof LoginRefusedError && error.reason === 'emailConflict'
      emit({ loading: false, failure: new OneShot(isTaken ? accountExists : { message: failureMessage(error) }) })
    }
  }
}

export const registrationController = new Token<RegistrationController>('RegistrationController')
