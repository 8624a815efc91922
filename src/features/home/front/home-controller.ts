import type { Analytics, Reports } from '#core/analytics/index.ts'
import { type Clock, type Emit, latest, OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { type ConnectivityWatcher, failureOf, orNothing } from '#core/network/index.ts'
import type { PlatformName } from '#core/platform/index.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { within } from '#core/timing/index.ts'
import type { CustomerBalance } from '#data/customer/customer-balance.ts'
import type { LoyaltyProgramme } from '#data/customer/loyalty-programme.ts'
import type { PaymentMethods } from '#data/customer/payment-methods.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { UserAccounts } from '#data/customer/user-accounts.ts'
import { type Streak, TierType } from '#data/models/loyalty.ts'
import { type AdvisorServices, HomeAdvisors } from './home-advisors.ts'
import { type HomeEvent, type HomeState, LastHome } from './home-state.ts'
import { NextTry } from './next-try.ts'
import type { Streaks } from './streaks.ts'

interface HomeServices extends AdvisorServices {
  readonly accounts: Pick<UserAccounts, 'fetchCurrentUser'>
  readonly user: StoredUser
  readonly store: SecuredStore
  readonly balance: Pick<CustomerBalance, 'refresh'>
  readonly loyalty: LoyaltyProgramme
  readonly streaks: Streaks
  readonly payment: Pick<PaymentMethods, 'hasPaymentMethods'>
  readonly analytics: Analytics
  readonly recording: Pick<Reports, 'allowShortBreakForAnotherApp'>
  readonly network: Pick<ConnectivityWatcher, 'isOffline'>
  readonly platform: PlatformName
  readonly clock: Clock
  /** Resolves when the screen has what it needs. The rest comes after that. */
  calm(): Promise<void>
}

/** In ms. On the very first visit, home appears without what is above the advisors rather than later. */
const patience = 3_000

const platformNames = { ios: 'ios', android: 'android', unknown: '' }

/** Home for one customer, or for a visitor. It lives on while other pages are open, and rests meanwhile. */
export class HomeController extends ScreenController<HomeEvent, HomeState> {
  readonly #services: HomeServices
  #isShown = false
  /** As it was found last. Home shows it where it has a place for it. */
  #streak: Streak | null | undefined
  /** For what stands above the advisors. These try again by themselves. */
  readonly #nextTry: NextTry

  constructor(services: HomeServices) {
    const advisors = new HomeAdvisors(services, () => this.add({ type: 'advisorsChanged' }))
    const isVisitor = services.user.isNobody
    super(
      {
        // Visitors have nothing above the advisors that would have to come first.
        isReady: isVisitor,
        isVisitor: true,
        ...advisors.content,
        standing: null,
        hasBalanceFailed: false,
        sessionFeeEligibility: null,
        streak: isVisitor ? null : undefined,
        hasStreakFailed: false,
        isLookingForFunds: false,
      },
      services.clock,
    )
    this.#services = services
    this.lifetime.own(advisors)
    this.lifetime.onClose(services.loyalty.listen(() => this.#isShown && this.add({ type: 'loadStanding' })))
    this.#nextTry = new NextTry(this.lifetime, () => {
      if (this.state.hasStreakFailed) this.add({ type: 'loadStreak' })
      if (this.state.hasBalanceFailed) this.add({ type: 'loadStanding' })
    })
    const { analytics, recording, user, payment } = services

    this.handle({
      shown: async ({ isBack }, emit) => {
        this.#isShown = true
        recording.allowShortBreakForAnotherApp(false)
        this.add({ type: 'load', isBack })
        if (!this.state.isReady) await this.#begin(emit)
        // What came too late the last time has its place now.
        else if (this.#streak !== undefined) emit.with({ streak: this.#streak })
        await services.calm()
        if (this.#isShown && !this.isClosed) advisors.resume()
      },
      hidden: (_, emit) => {
        this.#isShown = false
        this.#nextTry.forget()
        advisors.pause()
        advisors.rearrange()
        emit.with(advisors.content)
        recording.allowShortBreakForAnotherApp(true)
      },

      load: async ({ isBack }, emit) => {
        if (!this.#isShown) return
        if (services.network.isOffline) return emit.with({ isReady: true })
        this.add({ type: 'loadRows' })
        const isVisitor = !(await user.getStoredUser())
        emit.with({ isVisitor })
        if (!isVisitor) void advisors.favorites.load()
        if (!isBack) analytics.trackEvent('Home Page Viewed')
        if (isVisitor) return
        const above = [this.handled({ type: 'loadStreak' }), this.handled({ type: 'loadStanding' })]
        if (this.state.isReady) return
        await within(patience, Promise.all([...above, services.offers.fetchRedeemableSpecialOffer()]), services.clock)
        const { streak, hasStreakFailed } = this.state
        emit.with({ isReady: true, streak: hasStreakFailed ? streak : (streak ?? null) })
      },

      loadRows: async () => {
        const customer = await user.getStoredUser()
        const loading = advisors.load(customer)
        if (customer && (await this.#hasPaidMeanwhile())) await advisors.load(await user.getStoredUser())
        await loading
      },
      loadStanding: latest(async (_, emit) => {
        const balance = orNothing(services.balance.refresh())
        await Promise.all([balance.then((found) => emit.with({ hasBalanceFailed: !found })), this.#loadStanding(emit)])
        this.#planNextTry()
      }),
      loadStreak: latest(async (_, emit) => {
        const streak = await orNothing(services.streaks.fetchStreak())
        emit.with({ hasStreakFailed: streak === undefined && this.state.streak === undefined })
        this.#planNextTry()
        if (streak === undefined) return
        this.#streak = streak
        const { isReady, streak: shown } = this.state
        if (!isReady || shown === undefined || !streak === !shown) emit.with({ streak })
        await this.#remember()
      }),

      advisorsChanged: (_, emit) => emit.with(advisors.content),
      retryStreak: (_, emit) => {
        emit.with({ hasStreakFailed: false })
        this.add({ type: 'loadStreak' })
      },
      retryBalance: (_, emit) => {
        emit.with({ hasBalanceFailed: false })
        this.add({ type: 'loadStanding' })
      },
      retryFavorites: () => void advisors.favorites.retry(),
      retryRow: ({ topicId }) => void advisors.retry(topicId),
      toggleFavorite: ({ listingId, isFavorite }) =>
        void services.favorites.toggleFavoriteListing(listingId, isFavorite),

      bellTapped: () => {
        analytics.trackEvent('Notifications & Offers Bell Icon Clicked')
        analytics.trackEvent('Notifications Clicked', { screen: 'home' })
        if (!this.state.isVisitor) analytics.trackEvent('Mobile Inbox - Screen Viewed')
      },
      addFundsTapped: whenIdle(async (_, emit) => {
        emit.with({ isLookingForFunds: true })
        try {
          const canPay = await payment.hasPaymentMethods()
          if (canPay) {
            analytics.trackEvent('Add Funds Home Screen Clicked')
            analytics.trackEvent('Add Payment Page Viewed', { screen: 'home' })
            analytics.trackEvent('Add Funds Clicked', { screen: 'home' })
          } else analytics.trackEvent('Payment Methods Home Screen Clicked')
          emit.with({ wayToFunds: new OneShot(canPay ? 'addFunds' : 'paymentMethod') })
        } catch (error) {
          emit.with({ failure: failureOf(error) })
        }
        emit.with({ isLookingForFunds: false })
      }),

      rewardsTapped: () => analytics.trackEvent('Vixo Rewards Clicked', { screen: 'home' }),
      feeLineTapped: ({ segment }) => {
        if (!segment) return
        const source = `threshold_waived_fee_${segment === 'vip' ? 'high' : segment}`
        const properties = platformNames[services.platform]
        analytics.trackEvent('Announcement Banner Clicked', { source, screen: 'homepage', properties })
      },
      slideTapped: ({ campaignName }) => {
        analytics.trackEvent('Marketing Carousel Card Clicked', { campaign_name: campaignName })
      },
      streakLinkTapped: ({ link }) => {
        analytics.trackEvent('Link Clicked', {
          screen: 'homepage',
          source: 'streaks_widget',
          platform: platformNames[services.platform],
          link_name: link === 'See Rewards' ? 'see_rewards' : 'connect_now',
        })
      },
      categoryTapped: ({ name }) => {
        analytics.trackEvent('Home Screen Category Clicked', { category: name })
        analytics.trackEvent('Half Card Clicked')
      },
      exploreCategoriesTapped: () => analytics.trackEvent('Home Page - Explore Categories CTA Clicked'),
      bestMatchTapped: () => analytics.trackEvent('Best Match - Entry Clicked', { screen: 'home' }),
      rowScrolled: ({ source }) => analytics.trackEvent('Carousel Scrolled', { source }),
    })
  }

  /** It has opened for nobody. */
  get isOfVisitor() {
    return this.state.isReady && this.state.isVisitor
  }

  #planNextTry() {
    const { hasBalanceFailed, hasStreakFailed } = this.state
    if (!hasBalanceFailed && !hasStreakFailed) this.#nextTry.forget()
    else if (this.#isShown) this.#nextTry.plan()
  }

  /** Begins with the places that home had last time. */
  async #begin(emit: Emit<HomeState>) {
    const { user, store, offers } = this.#services
    const customer = await user.getStoredUser()
    if (!customer) return emit.with({ isReady: true, isVisitor: true, streak: null })
    emit.with({ isVisitor: false })
    const [last] = await Promise.all([store.read('last_home', LastHome).catch(() => null), offers.last.recall()])
    if (last?.customerId !== customer.id) return
    const { streak = last.streak } = this.state
    emit.with({ isReady: true, streak, sessionFeeEligibility: last.isInRewards ? offers.last.sessionFee : null })
  }

  async #remember() {
    const { standing } = this.state
    const streak = this.#streak
    if (!standing || streak === undefined) return
    const { user, store } = this.#services
    const customerId = await user.getStoredUserId()
    const last = new LastHome({ customerId, isInRewards: standing !== 'none', streak })
    await store.put('last_home', last).catch(() => {})
  }

  /** Where the loyalty service can't be asked, what was known still counts. */
  async #loadStanding(emit: Emit<HomeState>) {
    const { loyalty, offers } = this.#services
    const isEnabled = await orNothing(loyalty.isLoyaltyEnabled())
    if (isEnabled === false) {
      emit.with({ standing: 'none', sessionFeeEligibility: null })
    } else if (isEnabled) {
      const fee = offers
        .fetchSessionFeeEligibility()
        .then((sessionFeeEligibility) => emit.with({ sessionFeeEligibility }))
      const member = await orNothing(loyalty.fetchLoyaltyMember())
      const tier = member?.tiers.current
      const points = member?.points?.available
      if (tier && points !== undefined) emit.with({ standing: { tier: TierType.of(tier.type).key, points } })
      else if (member) emit.with({ standing: 'none' })
      await fee
    }
    if (!this.state.standing) return emit.with({ standing: 'none' })
    await this.#remember()
  }

  /** Asks the marketplace since when the customer has paid. The first payment shows them other advisors. */
  async #hasPaidMeanwhile(): Promise<boolean> {
    const { accounts, user } = this.#services
    const account = await orNothing(accounts.fetchCurrentUser())
    if (!account) return false
    const { id, firstBilledMinuteDate, hasAddedFundsInPast, isApplePayEnabled } = account
    let hasChanged = false
    await user.change(id, (stored) => {
      hasChanged = !stored.firstBilledMinuteDate !== !firstBilledMinuteDate
      return stored.with({ firstBilledMinuteDate, hasAddedFundsInPast, isApplePayEnabled })
    })
    return hasChanged
  }
}
