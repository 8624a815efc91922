import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import { SignInResult } from '#data/models/account.ts'
import type { Arrival } from '../arrival/arrival.ts'
import { type AuthRepository, LoginRefusedError, type Refusal } from '../arrival/auth-repository.ts'

type PhoneSignInEvent = { type: 'signInPressed'; phoneNumber: string; pin: string } | { type: 'signInWithEmailTapped' }

interface PhoneSignInState {
  readonly isLoading: boolean
  /** From the first refusal on, the PIN says what is wrong with it. */
  readonly wasRefused: boolean
  /** With the reason, if the marketplace has told one. */
  readonly failure?: OneShot<Refusal | undefined>
  /** The id of a customer who has no password yet. */
  readonly passwordMissing?: OneShot<number>
  readonly signedIn?: OneShot<true>
}

interface Services {
  readonly auth: AuthRepository
  readonly arrival: Arrival
  readonly analytics: Analytics
}

/** Lets customers in by phone number and PIN. */
export class PhoneSignInController extends ScreenController<PhoneSignInEvent, PhoneSignInState> {
  constructor({ auth, arrival, analytics }: Services, clock?: Clock) {
    super({ isLoading: false, wasRefused: false }, clock)
    this.lifetime.own(arrival)

    const signIn = async (phoneNumber: string, pin: string): Promise<Partial<PhoneSignInState>> => {
      try {
        const { userid, needsPassword } = await auth.loginWithPhone(phoneNumber, pin)
        if (needsPassword) {
          arrival.begin()
          return { passwordMissing: new OneShot(userid) }
        }
        const mayGoOn = await arrival.signIn(new SignInResult({ userid }), 'phone')
        return mayGoOn ? { signedIn: signal() } : {}
      } catch (error) {
        reportFault(error)
        if (!(error instanceof LoginRefusedError)) return { failure: new OneShot(undefined) }
        return { wasRefused: true, failure: new OneShot(error.reason) }
      }
    }

    this.handle({
      signInPressed: whenIdle(async ({ phoneNumber, pin }, emit) => {
        emit.with({ isLoading: true })
        const outcome = await signIn(phoneNumber, pin)
        emit.with({ isLoading: false, ...outcome })
      }),
      signInWithEmailTapped: () => analytics.trackEvent('Login Email Clicked'),
    })
  }
}

export const phoneSignInController = new Token<PhoneSignInController>('PhoneSignInController')
