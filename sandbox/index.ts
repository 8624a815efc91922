import { Hono } from 'hono'
import { Advisors } from './advisors/advisors.ts'
import { availability } from './advisors/availability.ts'
import { listings } from './advisors/listings.ts'
import { pictures } from './advisors/pictures/index.ts'
import { profiles } from './advisors/profiles.ts'
import { searchSuggestions } from './advisors/search-suggestions.ts'
import { type Clock, systemClock } from './clock.ts'
import { Control } from './control/control.ts'
import { controlRoutes } from './control/routes.ts'
import { accounts } from './marketplace/accounts.ts'
import { agreements } from './marketplace/agreements.ts'
import { appUpdate } from './marketplace/app-update.ts'
import { balance } from './marketplace/balance.ts'
import { bestMatch } from './marketplace/best-match.ts'
import { calls } from './marketplace/calls.ts'
import { cards } from './marketplace/cards.ts'
import { chats } from './marketplace/chats.ts'
import { countries } from './marketplace/countries.ts'
import { showCustomers } from './marketplace/customers-panel.ts'
import { feedback } from './marketplace/feedback.ts'
import { graphql } from './marketplace/graphql.ts'
import { heldOffers } from './marketplace/held-offers.ts'
import { history } from './marketplace/history.ts'
import { Ledger } from './marketplace/ledger.ts'
import { lines } from './marketplace/lines.ts'
import { loyalty } from './marketplace/loyalty.ts'
import { mail } from './marketplace/mail.ts'
import { offerRedemption } from './marketplace/offer-redemption.ts'
import { offers } from './marketplace/offers.ts'
import { passwordReset } from './marketplace/password-reset.ts'
import { bringPasts } from './marketplace/pasts.ts'
import { payPal } from './marketplace/pay-pal.ts'
import { paymentMethods } from './marketplace/payment-methods.ts'
import { payments } from './marketplace/payments.ts'
import { phones } from './marketplace/phones.ts'
import { signIn } from './marketplace/sign-in.ts'
import { streaks } from './marketplace/streaks.ts'
import { tracking } from './marketplace/tracking.ts'
import { transcripts } from './marketplace/transcripts.ts'
import { identifiers } from './marketplace/visitors.ts'
import { webPages } from './marketplace/web-pages.ts'
import { RealTime } from './realtime/index.ts'
import { cardForm } from './services/card-form.ts'
import { countryLookUp } from './services/country-look-up.ts'
import { crashReports } from './services/crash-reports.ts'
import { horoscopes } from './services/horoscopes.ts'
import { IdentityProvider } from './services/identity-provider.ts'
import { messaging } from './services/messaging.ts'
import { paymentPlugins } from './services/payment-plugins.ts'
import { phoneNotifications } from './services/phone-notifications.ts'
import { phoneServices } from './services/phone-services.ts'
import { productAnalytics } from './services/product-analytics.ts'
import { remoteConfiguration } from './services/remote-configuration.ts'
import { textCompletions } from './services/text-completions.ts'
import { World } from './world.ts'

/** Builds the whole marketplace as it is at the start. */
function build(clock: Clock, reset: () => void) {
  const world = new World(clock)
  const control = new Control(world, reset)
  const identityProvider = new IdentityProvider(world)
  const realTime = new RealTime(world.clock)
  // Some clients end an address with a slash.
  const services = new Hono({ strict: false })

  showCustomers(world)
  const advisors = new Advisors(world, realTime)
  const ledger = new Ledger(advisors)
  bringPasts(ledger)
  services.use('/api/*', identifiers(world))
  // Here the app looks whether it can reach the marketplace.
  services.get('/api', ({ body }) => body(null, 204))
  const parts = [
    signIn(ledger, identityProvider),
    accounts(world),
    passwordReset(world),
    agreements(world),
    phones(world),
    cards(world),
    payPal(world),
    paymentMethods(world),
    countries(),
    appUpdate(world),
    tracking(world),
    webPages(),

    listings(advisors),
    profiles(advisors),
    searchSuggestions(advisors),
    availability(advisors, realTime),
    pictures(advisors),

    balance(ledger),
    payments(ledger),
    offers(ledger),
    heldOffers(ledger),
    offerRedemption(ledger),
    loyalty(ledger),
    streaks(ledger),
    chats(ledger, realTime),
    transcripts(ledger),
    calls(ledger),
    lines(ledger),
    graphql(ledger),
    history(ledger),
    feedback(ledger),
    bestMatch(ledger),
    mail(ledger),

    realTime.routes,
    identityProvider.routes,
    remoteConfiguration(world),
    countryLookUp(world),
    cardForm(),
    messaging(world),
    horoscopes(),
    productAnalytics(world),
    crashReports(world),
    // Before the services that only listen.
    paymentPlugins(world),
    phoneNotifications(advisors),
    phoneServices(world),
    textCompletions(),
  ]
  for (const part of parts) services.route('/', part)

  return { world, control, services, page: controlRoutes(world, control) }
}

/**
 * The local marketplace with the outside services' stand-ins: `Request` in, `Response` out. Tests hand in their clock,
 * and do by `control` what a person does on the page `/sandbox`.
 */
export function createSandbox({ clock = systemClock }: { clock?: Clock } = {}) {
  const reset = () => {
    current.world.close()
    current = build(clock, reset)
  }
  let current = build(clock, reset)

  return {
    /** Like the browser's: rejects when the line is cut. */
    async fetch(request: Request): Promise<Response> {
      const { world, services, page } = current
      // Whoever is at the switches stays connected.
      if (/^\/sandbox(\/|\/control(\/.*)?)?$/.test(new URL(request.url).pathname)) return page.fetch(request)
      return world.line.carry(request, () => services.fetch(request))
    },
    /** Of the marketplace as it is now: a reset brings a new one. */
    get control() {
      return current.control
    },
  }
}

export type Sandbox = ReturnType<typeof createSandbox>

/** For tests of what speaks with this service alone. */
export { RealTime as RealTimeService } from './realtime/index.ts'
