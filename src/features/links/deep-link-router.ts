import type { Release } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { LogWriter } from '#core/network/index.ts'
import type { EntryLinks } from '#core/platform/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { Topics } from '#data/models/app-config.ts'
import type { Listing } from '#data/models/listing.ts'
import { type DeepLink, type DeepLinks, lookupKey } from '#data/models/remote-content.ts'
import {
  isOnKnownSite,
  type LinkArguments,
  locationOf,
  matchDeepLinkPattern,
  routeForDeepLinkPath,
  topicLinkForListingPath,
  topicLinkForReadingsPath,
} from './link-matching.ts'

/** Where a link leads. */
export interface DeepLinkResult {
  /** A location of the app, "advisorDetail" with its `listing`, or, with `useWebView`, the link itself. */
  readonly target: string
  /** The customer has to sign in first. */
  readonly needsSignIn: boolean
  readonly arguments: Readonly<LinkArguments>
  /** The link is a web page's, to be opened outside the app. */
  readonly useWebView: boolean
  readonly listing?: Listing
  /** Hears that the customer has signed in, or given it up. */
  readonly onSignInEnded?: () => void
}

export type FindListing = (listingId: number) => Promise<Listing>

/** Turns links, from outside the app and from what it shows, into places of the app. */
export class DeepLinkRouter {
  readonly #holds = new Set<object>()
  /** What came last while somebody held. */
  #waiting: (() => void) | null = null
  // Look-ups take their time: a slow one mustn't move the customer away from where a newer link has led.
  #lastTurn = 0
  #followedTurn = 0

  constructor(
    /** On a slow line they come late. */
    private readonly links: DeepLinks | Promise<DeepLinks>,
    private readonly topics: Topics,
    private readonly user: StoredUser,
    private readonly entryLinks: EntryLinks,
    private readonly log: LogWriter,
    private readonly findListing: FindListing,
    /** Their links open the app. */
    private readonly ownSites: readonly string[] = [],
  ) {}

  async resolveDeepLink(link: string): Promise<DeepLinkResult | undefined> {
    const given: LinkArguments = { isDeepLink: 'true' }
    const links = await this.links
    const entry = routeForDeepLinkPath(links, link) ?? matchDeepLinkPattern(links, link, given)
    if (entry) {
      const needsSignIn = entry.auth && !(await this.user.hasStoredUser())
      return { ...this.#placeOf(entry, link, given), needsSignIn, arguments: given }
    }
    if (!isOnKnownSite(links, this.ownSites, link)) return undefined
    const target = topicLinkForReadingsPath(this.topics, link) ?? topicLinkForListingPath(this.topics, link, given)
    if (!target) return undefined
    const listing = target === 'advisorDetail' ? await this.findListing(Number(given.listingId)) : undefined
    return { target, needsSignIn: false, arguments: given, useWebView: false, listing }
  }

  /** The same for a link tapped inside the app's content, as far as the table knows it and the customer may see its page. */
  async resolveInContentLink(link: string): Promise<Pick<DeepLinkResult, 'target' | 'useWebView'> | undefined> {
    const given: LinkArguments = { isDeepLink: 'true' }
    const key = lookupKey(link)
    if (key === undefined) return undefined
    const links = await this.links
    const entry = links.deepLinksMap.get(key) ?? matchDeepLinkPattern(links, link, given)
    if (!entry || (entry.auth && !(await this.user.hasStoredUser()))) return undefined
    return this.#placeOf(entry, link, given)
  }

  #placeOf(entry: DeepLink, link: string, given: LinkArguments) {
    const useWebView = entry.useWebView ?? false
    return { target: useWebView ? link : locationOf(entry, given), useWebView }
  }

  /** For a page that must not be left, such as a paid chat. What links and pushes open waits; then the newest counts. */
  hold(): Release {
    const hold = {}
    this.#holds.add(hold)
    return () => {
      this.#holds.delete(hold)
      if (this.#holds.size > 0) return
      const follow = this.#waiting
      this.#waiting = null
      follow?.()
    }
  }

  /** Opens what somebody outside the app has asked for, as soon as nobody holds. */
  whenFree(open: () => void) {
    if (this.#holds.size > 0) this.#waiting = open
    else open()
  }

  /** Hands on where the link that opened the app leads, and then the same for every link that comes while it runs. */
  handleLinks(found: (result: DeepLinkResult) => void): Release {
    void this.#handleInitialDeepLink(found)
    return this.entryLinks.listen((link) => {
      this.log.logInformation(`_handleSubsequentDeepLinks: ${withoutSecrets(link)}`)
      void this.follow(link, found, '_handleSubsequentDeepLinks: Unhandled error when processing deeplink: ')
    })
  }

  async #handleInitialDeepLink(found: (result: DeepLinkResult) => void) {
    const link = await this.entryLinks.launchLink()
    if (!link) return
    this.log.logInformation(`_handleInitialDeepLink: ${withoutSecrets(link)}`)
    const failure = '_handleInitialDeepLink: Unhandled error when processing deeplink for Uri='
    await this.follow(link, found, `${failure}${withoutSecrets(link)}: `)
  }

  /** Hands on where a link leads, if it leads anywhere and no newer one has been followed meanwhile. */
  async follow(link: string, found: (result: DeepLinkResult) => void, failure: string) {
    const turn = ++this.#lastTurn
    try {
      const result = await this.resolveDeepLink(link)
      if (!result || turn < this.#followedTurn) return
      this.#followedTurn = turn
      this.whenFree(() => found(result))
    } catch (error) {
      this.log.logError(`${failure}${error}`)
    }
  }
}

/** For logs: what follows the address of a page can be a code that signs somebody in, and so can a key within it. */
export const withoutSecrets = (link: string) =>
  link.replace(/[?#].*/s, '').replace(/[\w-]{16,}/g, (part) => (/\d/.test(part) ? '*****' : part))

export const deepLinkRouter = new Token<DeepLinkRouter>('DeepLinkRouter')
