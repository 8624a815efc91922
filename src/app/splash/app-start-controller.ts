import { type Clock, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { OnboardingStatus } from '#data/models/account.ts'

type SplashState =
  | { readonly status: 'initial' }
  | { readonly status: 'data'; readonly isSignedIn: boolean; readonly isOnboarded: boolean }

/** Decides where the app opens, from what the device knows: nobody else is asked. */
export class AppStartController extends ScreenController<{ type: 'started' }, SplashState> {
  constructor(store: SecuredStore, user: StoredUser, clock?: Clock) {
    super({ status: 'initial' }, clock)
    this.handle({
      started: async (_, emit) => {
        // Better to welcome somebody twice than to stay on this page.
        const onboarding = await store.read('onboarding_status').catch(() => null)
        emit({
          status: 'data',
          isSignedIn: await user.hasStoredUser(),
          isOnboarded: onboarding === OnboardingStatus.of('completed'),
        })
      },
    })
  }
}

export const appStartController = new Token<AppStartController>('AppStartController')
