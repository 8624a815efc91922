import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, type Emit, OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { AppLogger } from '#core/logger/app-logger.ts'
import { reportFault } from '#core/network/index.ts'
import type { SignInResult } from '#data/models/account.ts'
import type { Message } from '#ui/dialogs/index.ts'
import type { Arrival, Road } from '../arrival/arrival.ts'
import { type AuthRepository, LoginRefusedError, type Provider } from '../arrival/auth-repository.ts'
import { failureMessage, tooManyAttempts } from '../arrival/sign-in-messages.ts'
import type { SocialSignInService } from '../provider/social-sign-in-service.ts'

type SignInEvent =
  | { type: 'opened' }
  | { type: 'emailChanged'; text: string }
  | { type: 'passwordChanged'; text: string }
  | { type: 'signInPressed'; userNameEmail: string; password: string }
  | { type: 'providerChosen'; provider: Provider }
  | { type: 'phoneSignInClicked' }
  | { type: 'forgotPasswordClicked' }

/** What the document doesn't know about a field. The text stays there: one of them is a password. */
interface Field {
  readonly isFilled: boolean
  /** An empty one marks the field as wrong without saying why. */
  readonly error?: string
}

const fieldOf = (text: string, errorIfEmpty: string): Field =>
  text ? { isFilled: true } : { isFilled: false, error: errorIfEmpty }

interface SignInState {
  readonly email: Field
  readonly password: Field
  readonly signInButtonEnabled: boolean
  /** The customer signs in by the button, not by a provider. */
  readonly signInButtonLoading: boolean
  readonly loading: boolean
  readonly networkError?: OneShot<Message>
  /** The account signs in with Google. */
  readonly googleSignInError?: OneShot<true>
  readonly appleSignInError?: OneShot<true>
  /** The provider's e-mail belongs to an account that signs in by e-mail. */
  readonly emailConflict?: OneShot<true>
  readonly navigateToHome?: OneShot<true>
}

interface Services {
  readonly auth: AuthRepository
  readonly social: Pick<SocialSignInService, 'signIn'>
  readonly arrival: Pick<Arrival, 'signIn' | 'close'>
  readonly analytics: Analytics
  readonly logger: AppLogger
}

const wrongCredentials =
  "You've entered an incorrect email, username, or password. Please check your account credentials and try again."

/** No account has a longer one, though customers, or their password managers, may remember more than it took. */
const longestPassword = 30

/** Lets customers in with a user name or an e-mail and a password, or with an account that they have elsewhere. */
export class SignInController extends ScreenController<SignInEvent, SignInState> {
  readonly #services: Services

  constructor(services: Services, email = '', clock?: Clock) {
    const idle = { signInButtonEnabled: false, signInButtonLoading: false, loading: false }
    super({ email: { isFilled: email !== '' }, password: { isFilled: false }, ...idle }, clock)
    this.#services = services
    this.lifetime.own(services.arrival)
    const { auth, social, analytics, logger } = services

    // One at a time, or the customer who comes in last wins.
    const signIn = whenIdle<SignInEvent & { type: 'signInPressed' | 'providerChosen' }, SignInState>((event, emit) => {
      if (event.type === 'providerChosen')
        return this.#signIn('provider', () => social.signIn(event.provider, this.lifetime), emit)
      const userNameEmail = event.userNameEmail.trim()
      const password = event.password.slice(0, longestPassword)
      if (!userNameEmail || !password) {
        const email = fieldOf(userNameEmail, 'Please enter a valid email address')
        return emit.with({ email, password: fieldOf(password, 'Invalid Password') })
      }
      analytics.trackEvent('Login Clicked')
      logger.info('User clicked on sign in button')
      return this.#signIn('email', () => auth.loginWithCredentials(userNameEmail, password), emit)
    })

    this.handle({
      opened: () => analytics.trackEvent('Login Viewed'),
      emailChanged: ({ text }, emit) => this.#edit('email', text, emit),
      passwordChanged: ({ text }, emit) => this.#edit('password', text, emit),
      signInPressed: signIn,
      providerChosen: signIn,
      phoneSignInClicked: () => analytics.trackEvent('Login Phone Number Clicked'),
      forgotPasswordClicked: () => analytics.trackEvent('Forgot Password Clicked', { screen: '' }),
    })
  }

  #edit(name: 'email' | 'password', text: string, emit: Emit<SignInState>) {
    const isFilled = text !== ''
    const field = this.state[name]
    if (field.isFilled === isFilled && field.error === undefined) return
    const fields = { email: this.state.email, password: this.state.password, [name]: { isFilled } }
    const signInButtonEnabled = fields.email.isFilled && fields.password.isFilled
    emit.with({ ...fields, signInButtonEnabled })
  }

  async #signIn(road: Road, login: () => Promise<SignInResult | null>, emit: Emit<SignInState>) {
    // What was wrong last time says nothing about this one.
    const email = { ...this.state.email, error: undefined }
    const password = { ...this.state.password, error: undefined }
    emit.with({ email, password, signInButtonLoading: road === 'email', loading: true })
    let outcome: Partial<SignInState> = {}
    try {
      const result = await login()
      if (result && (await this.#services.arrival.signIn(result, road))) outcome = { navigateToHome: signal() }
    } catch (error) {
      reportFault(error)
      outcome = this.#explain(error)
    }
    emit.with({ signInButtonLoading: false, loading: false, ...outcome })
  }

  #explain(error: unknown): Partial<SignInState> {
    switch (error instanceof LoginRefusedError && error.reason) {
      case 'wrongCredentials':
        return {
          email: { ...this.state.email, error: wrongCredentials },
          password: { ...this.state.password, error: '' },
        }
      case 'tooManyAttempts':
        return { networkError: new OneShot(tooManyAttempts) }
      case 'emailConflict':
        return { emailConflict: signal() }
      case 'Google':
        return { googleSignInError: signal() }
      case 'Apple':
        return { appleSignInError: signal() }
      default:
        return { networkError: new OneShot(failureMessage(error)) }
    }
  }
}

export const signInController = new Token<SignInController, [email: string]>('SignInController')
