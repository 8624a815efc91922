/*
 * Serves the lists of advisors over HTTP. The search and the count use different query parameters,
 * so each is first translated into the same `Wish`, which `select` then applies to all advisors.
 * What is found gets sorted, cut to the page asked for and turned into cards for the customer
 * behind the request. Campaign and favorite lists skip the wish but share the paging.
 */
import { Hono, type HonoRequest } from 'hono'
import { agreed } from '../settings.ts'
import { refusal } from '../wire.ts'
import { favoritesOf } from './acquaintances.ts'
import type { Advisor } from './advisor.ts'
import type { Advisors } from './advisors.ts'
import { cardOf } from './listing-forms.ts'
import { modestWish, select, sort, type Wish } from './selection.ts'

/** Lists of advisors: by topic and keyword, of a campaign, and a customer's favorites. */
export function listings(advisors: Advisors) {
  const { all, attendance, world } = advisors

  // Page 3 with a limit of 20 starts at index 40 and ends before 60. `total_count` is taken before
  // cutting, so the app knows how far it can page; a page past the end is empty.
  const page = (request: HonoRequest, found: readonly Advisor[]) => {
    // `||` rather than `??`, so that a missing, unreadable or zero limit becomes 20.
    const limit = Number(request.query('limit')) || 20
    const pageNumber = Math.max(Number(request.query('pageNumber') ?? 1), 1)
    const from = (pageNumber - 1) * limit
    const data = found.slice(from, from + limit).map((advisor) => cardOf(advisors, request.raw, advisor))
    return { data, limit, pageNumber, total_count: found.length }
  }

  return new Hono()
    .get('/api/listing-sorts', ({ json }) => json(agreed.sortOptions))

    .get('/api/v2/listings', ({ req, json }) => {
      const found = select(all, attendance, searchWish(req))
      return json(page(req, sort(found, Number(req.query('sortType')))))
    })

    .get('/api/listings/count', ({ req, json }) => json({ count: select(all, attendance, countWish(req)).length }))

    .get('/api/v2/listings/discounted', ({ req, json }) => {
      if (!isRunning(world.remoteEntries.get('campaign_production'), req.query('campaignGuid')))
        throw refusal(404, { message: 'There is no such campaign.' })
      // Their prices are reduced already, wherever they stand: the app reckons what they were before.
      const takingPart = all.filter(({ optedIntoOffers, pricePerMinute }) => optedIntoOffers && pricePerMinute)
      // Cut to 48 before paging, so `total_count` never exceeds 48 here.
      return json(page(req, sort(takingPart, 0).slice(0, 48)))
    })

    .get('/api/v2/users/:id/favorite-listings', ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      // Sorting by reachability below is stable, so the order by `sortType` made here survives
      // within the reachable and within the others.
      const found = favoritesOf(customer, attendance, Number(req.query('sortType')))
      // Asking for available ones only orders: otherwise nobody could page on to the others.
      if (req.query('isAvailable') === 'true')
        found.sort((a, b) => Number(attendance.isReachable(b)) - Number(attendance.isReachable(a)))
      return json(page(req, found))
    })
}

/**
 * Accepts repeated parameters, comma lists and both together: `skills=1,2&skills=5` gives 1, 2 and
 * 5. A missing parameter gives an empty list.
 */
const numbers = (texts: string[] = []) => texts.flatMap((text) => text.split(',')).map(Number)

const abilitiesOf = (request: HonoRequest) => ({
  skills: numbers(request.queries('skills')),
  specialties: numbers(request.queries('specialties')),
  tools: numbers(request.queries('tools')),
})

/**
 * Absent stays undefined, meaning no bound; `Number(undefined)` would be NaN.
 */
const priceOf = (text: string | undefined) => (text === undefined ? undefined : Number(text))

/** The list's code: 2 for either, 0 for calls, 1 for chats. */
const servicesOf = (request: HonoRequest): Wish['services'] =>
  (({ '0': ['call'], '1': ['chat'] }) as const)[request.query('listingtype') ?? ''] ?? modestWish.services

function searchWish(request: HonoRequest): Wish {
  const { categoryId, keyword, callAvailability, chatAvailability, optedIntoOffer, minPrice, maxPrice } =
    request.query()
  return {
    topicId: Number(categoryId ?? modestWish.topicId),
    keyword: keyword ?? '',
    services: servicesOf(request),
    isForNow: callAvailability === '2' || chatAvailability === '2',
    isWithOffers: optedIntoOffer === 'true',
    minPrice: priceOf(minPrice),
    maxPrice: priceOf(maxPrice),
    ...abilitiesOf(request),
  }
}

/** The count is asked for in words of its own. Of its availability codes, 0 and 3 mean "now", the others anything else. */
function countWish(request: HonoRequest): Wish {
  const { categories, listingType, dealsOnly, priceMin, priceMax } = request.query()
  const codes = numbers(request.queries('availabilities'))
  // `isForNow` needs the length check because `every` is true for an empty list. Codes 0 and 3
  // together mean now; 0 and 1 don't.
  return {
    topicId: Number(categories ?? modestWish.topicId),
    keyword: '',
    services: ({ Call: ['call'], Chat: ['chat'] } as const)[listingType ?? ''] ?? modestWish.services,
    isForNow: codes.length > 0 && codes.every((code) => code === 0 || code === 3),
    isWithOffers: dealsOnly === 'true',
    minPrice: priceOf(priceMin),
    maxPrice: priceOf(priceMax),
    ...abilitiesOf(request),
  }
}

interface Campaigns {
  marketingCampaignList: { discounts: { campaignGuid: string } | null }[]
}

/**
 * The default stands in for a campaign entry that isn't set: it parses to an empty list, so no
 * campaign is running and the route answers 404.
 */
function isRunning(campaigns = '{"marketingCampaignList":[]}', guid?: string) {
  const { marketingCampaignList } = JSON.parse(campaigns) as Campaigns
  return marketingCampaignList.some(({ discounts }) => discounts?.campaignGuid === guid)
}
