import { enumeration, flag, int, list, optional, record, text, withDefault } from '#core/values/index.ts'

/** A link from outside, and the page it opens. A link that ends in "*" stands for all that begin like it. */
export class DeepLink extends record('DeepLink', {
  name: text,
  description: text,
  link: text,
  route: text,
  /** The page is for signed-in customers. */
  auth: flag,
  /** Opens the link itself, outside the app. */
  useWebView: optional(flag),
}) {}

/** What a web link is looked up by: the rest after its origin, in lower case. Other links have no such key. */
export const lookupKey = (link: string) => /^https?:\/\/[^/?#]*(.*)$/is.exec(link)?.[1]?.toLowerCase()

export class DeepLinks extends record('DeepLinks', { deepLinks: withDefault(list(DeepLink), []) }) {
  /** The links by their keys. Of two with the same key the later one counts. */
  get deepLinksMap(): ReadonlyMap<string, DeepLink> {
    return new Map(
      this.deepLinks.flatMap((entry) => {
        const key = lookupKey(entry.link)
        return key === undefined ? [] : [[key, entry] as const]
      }),
    )
  }

  /** Those that stand for many, by their patterns. */
  get deepLinksRegexpMap(): ReadonlyMap<string, DeepLink> {
    return new Map([...this.deepLinksMap].filter(([key]) => key.endsWith('*')))
  }
}

const DiscountType = enumeration('DiscountType', ['percentage', 'unit'])

/** What a campaign takes off the prices of its advisors. */
export class Discounts extends record('Discounts', {
  campaignGuid: text,
  name: text,
  description: text,
  shortTitle: text,
  longTitle: text,
  discount: int,
  discountType: DiscountType,
}) {}

/** Dates are in the customer's own time, such as 2026-05-01T00:00:00. */
export class MarketingCampaign extends record('MarketingCampaign', {
  campaignName: text,
  title: text,
  description: text,
  imageUrl: text,
  /** A route's name, a web link, or "categories:" with a topic's name or id. */
  destination: optional(text),
  startDate: text,
  endDate: text,
  discounts: optional(Discounts),
}) {}

export class MarketingCampaigns extends record('MarketingCampaigns', {
  marketingCampaignList: withDefault(list(MarketingCampaign), []),
}) {}
