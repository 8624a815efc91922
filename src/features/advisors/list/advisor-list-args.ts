import type { Filters, Topics } from '#data/models/app-config.ts'
import { Tools } from '#data/models/listing-filters.ts'
import { generalTopicId, topicTitles } from '#data/topic-catalogue.ts'

/** What a list of advisors is opened with. It stays that list, however often it loads. */
export interface AdvisorListArgs {
  readonly topicId: number
  readonly title: string
  readonly subtitle?: string | null
  readonly topicFilters?: Filters | null
  /** Texts that the customer searches for. */
  readonly keyword?: string | null
  readonly campaignGuid?: string | null
  /** The advisors of the campaign that is running, if one is. */
  readonly hasDiscounts?: boolean
  /** Opens with only those who take part in offers. The customer can turn that off. */
  readonly dealsOnly?: boolean
}

/** How the route hands them over. */
export interface AdvisorListExtra {
  readonly advisorListScreenTopicIdKey?: number
  readonly advisorListScreenTopicTitleKey?: string
  readonly advisorListScreenDiscountKey?: boolean
  readonly advisorListScreenSuggestion?: string
  readonly advisorListScreenTopicFiltersKey?: Filters | null
  /** With it, the app shows home's results in place of a list. */
  readonly tokenIdKey?: string
  /** Only advisors who take part in offers. */
  readonly dealsOnlyKey?: boolean
  readonly subtitleKey?: string
  readonly campaignGuidKey?: string
}

/** A location with a query says by itself which topic it means: links and reloads have nothing else. */
export function readAdvisorListArgs(query: URLSearchParams, extra: AdvisorListExtra = {}): AdvisorListArgs {
  const id = Number.parseInt(query.get('advisorListScreenTopicIdKey') ?? '', 10)
  const topic =
    query.size > 0
      ? { topicId: id || generalTopicId, title: query.get('advisorListScreenTopicTitleKey') ?? '' }
      : {
          topicId: extra.advisorListScreenTopicIdKey ?? generalTopicId,
          title: extra.advisorListScreenTopicTitleKey ?? '',
        }
  return {
    ...topic,
    subtitle: extra.subtitleKey,
    topicFilters: extra.advisorListScreenTopicFiltersKey,
    keyword: extra.advisorListScreenSuggestion,
    campaignGuid: extra.campaignGuidKey,
    hasDiscounts: extra.advisorListScreenDiscountKey,
    dealsOnly: extra.dealsOnlyKey,
  }
}

/** The topic of a list. Some stand for a skill or a tool of the advisors of another one. */
export function findTopic({ mainTopics, moreTopics }: Topics, { topicId, topicFilters, title }: AdvisorListArgs) {
  const tool = Tools.find('code', topicFilters?.toolId)
  const id = tool ? Tools.of(tool).id : (topicFilters?.skillId ?? topicId)
  const topic = [...mainTopics, ...moreTopics].find((topic) => topic.id === id)
  const filters = topicFilters ?? topic?.filters ?? null
  return {
    title: topic?.title || topicTitles.get(id) || title || 'Advisors',
    description: topic?.description ?? '',
    categoryId: filters?.categoryId ?? topicId,
    filters,
  }
}
