import type { Analytics } from '#core/analytics/analytics.ts'
import { ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'

/** A tab was tapped. `currentRoute` is the first step of the location that was shown. */
interface BottomNavTapped {
  readonly type: 'BottomNavTapped'
  readonly route: string
  readonly currentRoute: string
}

/** Reports the ways through the bottom bar. It has nothing to show. */
export class BottomNavController extends ScreenController<BottomNavTapped, null> {
  constructor(analytics: Analytics) {
    super(null)
    this.handle({
      BottomNavTapped: ({ route, currentRoute }) =>
        analytics.trackEvent('Bottom Nav Bar Clicked', {
          screen: analyticsName(currentRoute),
          landing_screen: analyticsName(route),
        }),
    })
  }
}

export const bottomNavController = new Token<BottomNavController>('BottomNavController')

const analyticsNames = new Map([
  ['favorite', 'favorites'],
  ['horoscopes', 'horoscopes'],
  ['topics', 'explore'],
  ['account', 'account'],
])

/** Whatever isn't a tab counts as home. */
const analyticsName = (route: string) => analyticsNames.get(route) ?? 'home'
