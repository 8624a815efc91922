import type { Topics } from '#data/models/app-config.ts'
import { type DeepLink, type DeepLinks, lookupKey } from '#data/models/remote-content.ts'
import { topicTitles } from '#data/topic-catalogue.ts'

/** What a link brings along for its page. */
export type LinkArguments = Record<string, string>

/** The entry for just this link, or else for the link without its query. */
export function routeForDeepLinkPath({ deepLinksMap }: DeepLinks, link: string): DeepLink | undefined {
  const key = lookupKey(link)
  return key === undefined ? undefined : (deepLinksMap.get(key) ?? deepLinksMap.get(key.split('?')[0]!))
}

/**
 * The first entry whose pattern fits. What its first "*" stands for becomes the argument "param", as the link has it: an
 * id in lower case would be another one.
 */
export function matchDeepLinkPattern(links: DeepLinks, link: string, given: LinkArguments): DeepLink | undefined {
  for (const [pattern, entry] of links.deepLinksRegexpMap) {
    const match = expressionOf(pattern)?.exec(link)
    if (!match) continue
    if (match[1] !== undefined) given.param = match[1]
    return entry
  }
  return undefined
}

/** A pattern that can't be read stands for nothing: the others still count. */
function expressionOf(pattern: string) {
  try {
    return new RegExp(`^https?://[^/?#]*${pattern.replaceAll('*', '(.*)')}`, 'i')
  } catch {
    return undefined
  }
}

/** Whether the link is one of these sites', or of one that the table has links of. Without a table every site counts. */
export function isOnKnownSite({ deepLinks }: DeepLinks, ownSites: readonly string[], link: string) {
  const hostOf = (link: string) => /^https?:\/\/([^/?#]*)/i.exec(link)?.[1]?.toLowerCase()
  const known = [...ownSites, ...deepLinks.map((entry) => entry.link)]
  return deepLinks.length === 0 || known.some((site) => hostOf(site) === hostOf(link))
}

/** The entry's page with the arguments added to its query. */
export function locationOf({ route }: DeepLink, given: LinkArguments) {
  const [path, query] = route.split('?')
  return `${path}?${new URLSearchParams({ ...Object.fromEntries(new URLSearchParams(query)), ...given })}`
}

const topicLink = (id: number) => {
  const title = topicTitles.get(id)
  if (title === undefined) return undefined
  const query = { advisorListScreenTopicIdKey: String(id), advisorListScreenTopicTitleKey: title }
  return `/topics/advisorsListBottomNav?${new URLSearchParams(query)}`
}

const findTopic = ({ mainTopics, moreTopics }: Topics, fits: (topic: Topics['mainTopics'][number]) => boolean) =>
  [...mainTopics, ...moreTopics].find(fits)

/** A topic's own web page, such as /psychic-readings/635. */
export function topicLinkForReadingsPath(topics: Topics, link: string): string | undefined {
  const id = /\/psychic-readings\/([0-9]+)/.exec(link)?.[1]
  const topic = id && findTopic(topics, (topic) => topic.id === Number(id))
  return topic ? topicLink(topic.id) : undefined
}

/**
 * An advisor's web page below that of a topic, such as /psychics/love-tarot/123456. A topic that the app shows is opened
 * itself; otherwise the answer is "advisorDetail", with the argument "listingId".
 */
export function topicLinkForListingPath(topics: Topics, link: string, given: LinkArguments): string | undefined {
  const match = /\/[a-zA-Z0-9-í]+\/([a-zA-Z0-9-í]+)\/([0-9]+)/.exec(link)
  if (!match) return undefined
  const [, fragment, listingId] = match
  const topic = findTopic(topics, ({ urlFragment }) => urlFragment === fragment)
  if (topic) return topicLink(topic.id)
  given.listingId = listingId!
  return 'advisorDetail'
}
