import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { SignInResult } from '#data/models/account.ts'
import type { GenericCountry } from '#data/models/phones-and-countries.ts'
import type { Arrival } from '../arrival/arrival.ts'
import type { Countries } from '../phones/countries.ts'
import { type PhoneLogin, PhoneLoginError } from './phone-login.ts'

export type PhoneSignInEvent =
  { type: 'opened' } | { type: 'signInPressed'; phoneNumber: string; pin: string } | { type: 'signInWithEmailTapped' }

export type PhoneSignInFailure =
  'wrongCredentials' | 'tooManyAttempts' | 'missingCredentials' | 'emailAccount' | 'other'

export interface PhoneSignInState {
  readonly countries?: readonly GenericCountry[]
  readonly homeCountry?: string
  readonly isLoading: boolean
  /** From the first failure on, the PIN says what is wrong with it. */
  readonly hasFailed: boolean
  readonly failure?: OneShot<PhoneSignInFailure>
  /** The id of a customer who has no password yet. */
  readonly passwordMissing?: OneShot<number>
  readonly signedIn?: OneShot<true>
}

const failures: ReadonlyMap<unknown, PhoneSignInFailure> = new Map([
  [1, 'wrongCredentials'],
  [2, 'tooManyAttempts'],
  [5, 'tooManyAttempts'],
  [7, 'missingCredentials'],
  [9, 'emailAccount'],
])

interface Services {
  readonly login: PhoneLogin
  readonly countries: Countries
  readonly arrival: Arrival
  readonly analytics: Analytics
}

/** Lets customers in by phone number and PIN. */
export class PhoneSignInController extends ScreenController<PhoneSignInEvent, PhoneSignInState> {
  constructor({ login, countries, arrival, analytics }: Services, clock?: Clock) {
    super({ isLoading: false, hasFailed: false }, clock)
    this.lifetime.own(arrival)

    const signIn = async (phoneNumber: string, pin: string): Promise<Partial<PhoneSignInState>> => {
      try {
        const { userId, needsPassword } = await login.login(phoneNumber, pin)
        if (needsPassword) return { passwordMissing: new OneShot(userId) }
        const mayGoOn = await arrival.signIn(new SignInResult({ userid: userId }), 'phone')
        return mayGoOn ? { signedIn: signal() } : {}
      } catch (error) {
        const code = error instanceof PhoneLoginError ? error.resultCode : undefined
        return { hasFailed: true, failure: new OneShot(failures.get(code) ?? 'other') }
      }
    }

    this.handle({
      opened: async (_, emit) => {
        await Promise.all([
          countries.detectCountry().then((homeCountry) => emit({ ...this.state, homeCountry })),
          countries.phoneCountries().then((countries) => emit({ ...this.state, countries })),
        ])
      },
      signInPressed: whenIdle(async ({ phoneNumber, pin }, emit) => {
        emit({ ...this.state, isLoading: true })
        const outcome = await signIn(phoneNumber, pin)
        emit({ ...this.state, isLoading: false, ...outcome })
      }),
      signInWithEmailTapped: () => analytics.trackEvent('Login Email Clicked'),
    })
  }
}

export const phoneSignInController = new Token<PhoneSignInController>('PhoneSignInController')
