import type { Topics } from '#data/models/app-config.ts'
import type { Discounts, MarketingCampaign } from '#data/models/remote-content.ts'
import { generalTopicId, topicEntries } from '#data/topic-catalogue.ts'

/** A campaign at the top of home. A tap leads to a topic's advisors, to those of a discount, or to `destination`. */
export interface Slide {
  readonly campaignName: string
  readonly title: string
  readonly description: string
  readonly imageUrl: string | null
  readonly topic?: { readonly id: number; readonly title: string }
  readonly discounts?: Discounts
  /** A route's name or a link, as the campaign has it. */
  readonly destination?: string
}

/** Where the app's own pictures are kept, and what serves them. */
interface PictureStorage {
  readonly pictureBucket: string
  readonly pictureStorageURL: string
}

/** A campaign with a discount needs advisors: `discounts` are those that have some for this customer. */
export function makeSlides(
  campaigns: readonly MarketingCampaign[],
  discounts: readonly Discounts[],
  topics: Topics,
  storage: PictureStorage,
): readonly Slide[] {
  return campaigns.flatMap((campaign) => {
    const { campaignName, title, description, destination } = campaign
    const slide = { campaignName, title, description, imageUrl: pictureAddress(campaign.imageUrl, storage) }
    if (campaign.discounts) {
      const { campaignGuid } = campaign.discounts
      const found = discounts.find((discount) => discount.campaignGuid === campaignGuid)
      return found ? { ...slide, discounts: found } : []
    }
    if (!destination) return []
    const [kind, topic] = destination.split(':')
    return kind === 'categories' ? { ...slide, topic: topicOf(topic, topics) } : { ...slide, destination }
  })
}

/** Campaigns name a topic or its id. One that nobody knows stands for all advisors. */
function topicOf(nameOrId: string | undefined, { mainTopics, moreTopics }: Topics) {
  const all = [...mainTopics, ...moreTopics]
  const topic = all.find(({ id, name }) => name === nameOrId || String(id) === nameOrId)
  return topicEntries([topic ?? { id: generalTopicId }])[0] ?? { id: generalTopicId, title: 'Psychic Readings' }
}

/** Pictures come from the app's own storage or from the web, and from nowhere else. */
function pictureAddress(imageUrl: string, { pictureBucket, pictureStorageURL }: PictureStorage): string | null {
  if (pictureBucket && imageUrl.startsWith(pictureBucket))
    return `${pictureStorageURL}${encodeURIComponent(imageUrl.slice(pictureBucket.length))}?alt=media`
  const address = URL.canParse(imageUrl, location.href) ? new URL(imageUrl, location.href) : null
  return address?.protocol === 'https:' || address?.origin === location.origin ? address.href : null
}
