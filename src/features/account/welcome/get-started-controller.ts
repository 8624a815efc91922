import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, OneShot, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { OnboardingStatus } from '#data/models/account.ts'

export type NextRoute = 'signIn' | 'auth' | 'bestMatch'

type GetStartedEvent = { type: 'opened' } | { type: 'getStartedRouteChosen'; route: NextRoute }

/** Remembers that somebody has been welcomed, and leads on. */
export class GetStartedController extends ScreenController<GetStartedEvent, { route?: OneShot<NextRoute> }> {
  constructor(analytics: Analytics, store: SecuredStore, clock?: Clock) {
    super({}, clock)
    this.handle({
      opened: () => analytics.trackEvent('Get Started Screen Viewed'),
      getStartedRouteChosen: async ({ route }, emit) => {
        if (route === 'signIn') analytics.trackEvent('Login Clicked')
        try {
          await store.put('onboarding_status', OnboardingStatus.of('completed') as number)
        } finally {
          // Better to be welcomed twice than to be stuck here.
          emit({ route: new OneShot(route) })
        }
      },
    })
  }
}

export const getStartedController = new Token<GetStartedController>('GetStartedController')
