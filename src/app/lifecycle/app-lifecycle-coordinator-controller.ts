import type { Analytics } from '#core/analytics/analytics.ts'
import { type Clock, type Emit, OneShot, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import { followsAnotherStay } from '#core/platform/stay.ts'
import { pause } from '#core/timing/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { AgreementRequest, UserAgreements } from '#features/account/index.ts'
import type { DeepLinkResult, DeepLinkRouter, PushTaps } from '#features/links/index.ts'
import type { UpdateCheck } from './update-check.ts'

/** What keeps the customer from the app until it is settled. */
export type BlockingModal = 'upgradeVersion' | 'userAgreement' | 'socialUserAgreement'

type AppLifecycleEvent =
  | { type: 'appStarted' }
  | { type: 'appResumed' }
  | { type: 'routeFound'; result: DeepLinkResult }
  | { type: 'agreementAccepted' }

interface AppLifecycleCoordinatorState {
  readonly isModalAlreadyDisplaying: boolean
  readonly displayBlockingModal?: OneShot<BlockingModal>
  readonly navigateToRoute?: OneShot<DeepLinkResult>
}

interface Services {
  analytics: Analytics
  updates: UpdateCheck
  user: StoredUser
  agreements: UserAgreements
  /** Other flows ask for the agreement too, and it is never asked for twice at a time. */
  agreementRequest: AgreementRequest
  links: DeepLinkRouter
  pushes: Pick<PushTaps, 'handlePushes'>
  /** Done when the splash screen has made way. */
  hasArrived(): Promise<void>
}

const linksAfter = 500
const modalAfter = 2000

/** Watches over the whole run: what has to be settled before the customer goes on, and where links lead. */
export class AppLifecycleCoordinatorController extends ScreenController<
  AppLifecycleEvent,
  AppLifecycleCoordinatorState
> {
  #isChecking = false

  constructor(
    private readonly services: Services,
    clock?: Clock,
  ) {
    super({ isModalAlreadyDisplaying: false }, clock)
    const { analytics, links, pushes, hasArrived } = services
    this.handle({
      appStarted: async (_, emit) => {
        if (!followsAnotherStay()) analytics.trackEvent('Application Opened')
        // Until the start has checked everything, coming back to the app needs no check of its own.
        await this.#check(async () => {
          // Going on, the splash screen would take away what a link has opened above it.
          await Promise.all([pause(linksAfter, this.lifetime), hasArrived()])
          const found = (result: DeepLinkResult) => this.add({ type: 'routeFound', result })
          this.lifetime.onClose(links.handleLinks(found))
          this.lifetime.onClose(pushes.handlePushes(found))
          const mustUpgrade = await services.updates.mustUpgradeNow()
          await pause(modalAfter, this.lifetime)
          // Only now: somebody may have left meanwhile, or come in and accepted the agreement.
          const modal = mustUpgrade ? 'upgradeVersion' : await this.#findAgreement()
          if (modal) this.#show(modal, emit)
        })
      },
      appResumed: async (_, emit) => {
        analytics.trackEvent('Application Opened')
        await this.#check(async () => {
          const modal = await this.#findAgreement()
          if (modal) this.#show(modal, emit)
        })
      },
      routeFound: ({ result }, emit) => emit.with({ navigateToRoute: new OneShot(result) }),
      agreementAccepted: (_, emit) => emit.with({ isModalAlreadyDisplaying: false }),
    })
  }

  /** One check at a time, and none while the customer is held up already. The next one makes up for one that fails. */
  async #check(check: () => Promise<void>) {
    if (this.#isChecking || this.state.isModalAlreadyDisplaying) return
    this.#isChecking = true
    try {
      await check()
    } catch (error) {
      reportFault(error)
    } finally {
      this.#isChecking = false
    }
  }

  async #findAgreement(): Promise<BlockingModal | undefined> {
    const user = await this.services.user.getStoredUser()
    if (!user || (await this.services.agreements.isUserAgreementAccepted(user.id))) return undefined
    return user.isSocialLogin ? 'socialUserAgreement' : 'userAgreement'
  }

  #show(modal: BlockingModal, emit: Emit<AppLifecycleCoordinatorState>) {
    if (modal !== 'upgradeVersion' && this.services.agreementRequest.isOpen) return
    emit.with({ isModalAlreadyDisplaying: true, displayBlockingModal: new OneShot(modal) })
  }
}

export const appLifecycleCoordinatorController = new Token<AppLifecycleCoordinatorController>(
  'AppLifecycleCoordinatorController',
)
