import type { Release } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { AppLogger } from '#core/logger/app-logger.ts'
import type { EntryLinks } from '#core/platform/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { Topics } from '#data/models/app-config.ts'
import type { Listing } from '#data/models/listing.ts'
import { type DeepLinks, lookupKey } from '#data/models/remote-content.ts'
import {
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
}

export type FindListing = (listingId: number) => Promise<Listing>

/** Turns links, from outside the app and from what it shows, into places of the app. */
export class DeepLinkRouter {
  readonly #holds = new Set<object>()
  /** What came last while somebody held. */
  #waiting: (() => void) | null = null

  constructor(
    private readonly links: DeepLinks,
    private readonly topics: Topics,
    private readonly user: StoredUser,
    private readonly entryLinks: EntryLinks,
    private readonly logger: AppLogger,
    private readonly findListing: FindListing,
  ) {}

  async resolveDeepLink(link: string): Promise<DeepLinkResult | undefined> {
    const given: LinkArguments = { isDeepLink: 'true' }
    const entry = routeForDeepLinkPath(this.links, link) ?? matchDeepLinkPattern(this.links, link, given)
    if (entry) {
      const useWebView = entry.useWebView ?? false
      return {
        target: useWebView ? link : locationOf(entry, given),
        needsSignIn: entry.auth && !(await this.user.hasStoredUser()),
        arguments: given,
        useWebView,
      }
    }
    const target = topicLinkForReadingsPath(this.topics, link) ?? topicLinkForListingPath(this.topics, link, given)
    if (!target) return undefined
    const listing = target === 'advisorDetail' ? await this.findListing(Number(given.listingId)) : undefined
    return { target, needsSignIn: false, arguments: given, useWebView: false, listing }
  }

  /** The place of a link tapped inside the app's content. Without one, the link is opened outside the app. */
  async resolveInContentLink(link: string): Promise<string | undefined> {
    const given: LinkArguments = { isDeepLink: 'true' }
    const key = lookupKey(link)
    if (key === undefined) return undefined
    const entry = this.links.deepLinksMap.get(key) ?? matchDeepLinkPattern(this.links, link, given)
    if (!entry || (entry.auth && !(await this.user.hasStoredUser()))) return undefined
    return locationOf(entry, given)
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
      this.logger.info(`_handleSubsequentDeepLinks: ${link}`)
      const failure = '_handleSubsequentDeepLinks: Unhandled error when processing deeplink: '
      void this.#follow(link, found, failure)
    })
  }

  async #handleInitialDeepLink(found: (result: DeepLinkResult) => void) {
    const link = await this.entryLinks.launchLink()
    if (!link) return
    this.logger.info(`_handleInitialDeepLink: ${link}`)
    const failure = `_handleInitialDeepLink: Unhandled error when processing deeplink for Uri=${link}: `
    await this.#follow(link, found, failure)
  }

  async #follow(link: string, found: (result: DeepLinkResult) => void, failure: string) {
    try {
      const result = await this.resolveDeepLink(link)
      if (result) this.whenFree(() => found(result))
    } catch (error) {
      this.logger.error(`${failure}${error}`)
    }
  }
}

export const deepLinkRouter = new Token<DeepLinkRouter>('DeepLinkRouter')
