import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import type { ReactNode } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { RTAdvisorAvailability } from '#data/models/advisor-availability.ts'
import { AvailabilityStatus, ChatCallAvailability } from '#data/models/advisor-status.ts'
import { Advisor, Listing, ListingOffer } from '#data/models/listing.ts'
import { FilterParams } from '#data/models/listing-filters.ts'
import { Discounts } from '#data/models/remote-content.ts'
import { Listings } from '../listings/listings.ts'
import { applyListingAvailability } from '../live/availability-channel-manager.ts'
import { AdvisorListingCard, type CardActions } from './advisor-listing-card.tsx'
import { callAvailabilityText, type ListingCardContext } from './card-reports.ts'
import { priceOf } from './card-texts.ts'
import { conversationFor } from './conversations.ts'
import { ListingCarouselController } from './listing-carousel-controller.ts'

const part = (status: AvailabilityStatus['status'], action: AvailabilityStatus['action'] = null) =>
  new AvailabilityStatus({ status, action })
const advisor = new Advisor({ id: 9, name: 'jANE doe', optedIntoOffers: true })
const jane = new Listing({ id: 7, pricePerMinute: 2.4, advisor }).withAvailability(
  new ChatCallAvailability({ chat: part('available'), call: part('busy', 'arrange') }),
)

test.each([
  ['available', null, 'now'],
  ['busy', 'arrange', 'arrange'],
  ['offline', 'appointment', 'arrange'],
  ['available', 'mail', null],
  ['busy', null, null],
] as const)('an advisor who is %s with %s leads to %s', (status, action, leadsTo) => {
  expect(conversationFor(part(status, action))).toBe(leadsTo)
})

const campaign = (discount: number, discountType: 'percentage' | 'unit') =>
  new Discounts({
    ...{ campaignGuid: '', name: '', description: '', shortTitle: '', longTitle: '' },
    ...{ discount, discountType },
  })

const withOffer = (offer: Partial<ListingOffer>) => jane.with({ offer: new ListingOffer(offer) })

test.each([
  { is: priceOf(jane, ''), offer: '', price: '$2.40/min' },
  { is: priceOf(jane, '3 free minutes'), offer: '3 free minutes', price: '$2.40/min' },
  { is: priceOf(withOffer({ shortDescription: 'First 5 free' }), '3 free minutes'), offer: 'First 5 free' },
  { is: priceOf(withOffer({ longDescription: 'Some day' }), ''), offer: '' },
  { is: priceOf(jane.with({ advisor: new Advisor({ optedIntoOffers: false }) }), '3 free minutes'), offer: '' },
  { is: priceOf(jane, '', campaign(20, 'percentage')), offer: '$2.4/min', price: '$3.00/min' },
  { is: priceOf(jane, '', campaign(1, 'unit')), offer: '$2.4/min', price: '$3.40/min' },
  {
    is: priceOf(jane.with({ pricePerMinute: 5 }), '', campaign(50, 'percentage')),
    offer: '$5.0/min',
    price: '$10.00/min',
  },
  // Free of charge says nothing about what it cost before.
  { is: priceOf(jane, '', campaign(100, 'percentage')), offer: '$2.4/min', price: '' },
  { is: priceOf(jane.with({ pricePerMinute: null }), '', campaign(1, 'unit')), offer: '', price: '' },
])('a card tells the offer "$offer" and the price "$price"', ({ is, ...expected }) => {
  expect(is).toMatchObject(expected)
})

test('one advisor who goes has one card drawn again', () => {
  const actions: CardActions = { open: vi.fn(), converse: vi.fn(), toggleFavorite: vi.fn(), playVideo: vi.fn() }
  const draw = vi.spyOn(AdvisorListingCard as unknown as { type(props: { listing: Listing }): ReactNode }, 'type')
  const cards = (listings: readonly Listing[]) =>
    listings.map((listing) => (
      <AdvisorListingCard key={listing.id} listing={listing} actions={actions} offerTitle="" showLikeButton />
    ))
  const before = [jane, jane.with({ id: 8, advisor: new Advisor({ id: 10, name: 'Ben' }) })]
  const { rerender } = render(cards(before))
  draw.mockClear()
  const change = new RTAdvisorAvailability({ advisorId: 10, availability: new ChatCallAvailability() })
  rerender(cards(applyListingAvailability(before, change)))
  expect(draw.mock.calls.map(([{ listing }]) => listing.id)).toEqual([8])
})

test('each tap on a card means one thing', async () => {
  const actions: CardActions = { open: vi.fn(), converse: vi.fn(), toggleFavorite: vi.fn(), playVideo: vi.fn() }
  render(<AdvisorListingCard listing={jane} actions={actions} offerTitle="" showLikeButton />)
  const user = userEvent.setup()
  await user.click(screen.getByRole('button', { name: 'CallButton' }))
  await user.click(screen.getByRole('button', { name: 'Like Button' }))
  expect(actions.converse).toHaveBeenCalledExactlyOnceWith(jane, 'call')
  expect(actions.toggleFavorite).toHaveBeenCalledExactlyOnceWith(jane)
  expect(actions.open).not.toHaveBeenCalled()
})

let reported: { name: string; properties: Record<string, unknown> }[]
let reporter: ListingCarouselController

beforeEach(() => {
  reported = []
  const trackEvent = (name: string, properties = {}) => void reported.push({ name, properties })
  const listings = new Listings(new TestMarketplace().api, 'ios')
  reporter = new ListingCarouselController({ trackEvent }, listings, 'ios', {
    page: 1,
    pageSize: 20,
    source: 'homepage',
  })
})

const card = (more: Partial<ListingCardContext> = {}): ListingCardContext => ({
  ...{ listing: jane, position: 0, categoryId: 588, impressionKey: '0' },
  ...more,
})

test('a card is reported as seen once, until its list is drawn anew', async () => {
  reporter.add({ type: 'impression', card: card() })
  reporter.add({ type: 'impression', card: card() })
  await settled()
  expect(reported).toMatchObject([
    {
      name: 'Advisor Listing Viewed',
      properties: {
        ...{ advisor_id: 9, listing_id: 7, position: 1, current_page: 1, source: 'tarot_reader_carousel' },
        ...{ availability_call: 'busy', availability_chat: 'available', randomization_type: 'randomization_type_none' },
      },
    },
  ])
  reporter.add({ type: 'resetImpressions' })
  reporter.add({ type: 'impression', card: card() })
  await settled()
  expect(reported).toHaveLength(2)
})

test('a card in a filtered list tells of the filters in place of its row', async () => {
  const filterParams = new FilterParams({ toolsSet: new Set(['cartomancy', 'tarot']), dealsOnly: true })
  reporter.add({ type: 'impression', card: card({ source: 'Love', filterParams }) })
  await settled()
  expect(reported[0]!.properties).toMatchObject({
    ...{ filter_category: 'Love', filter_tools: ['tarot', 'tarot'], filter_offers_only: 'yes', sort: null },
  })
  expect(reported[0]!.properties).not.toHaveProperty('source')
})

test('an arranged call says so, and a video goes to its player once', async () => {
  reporter.add({ type: 'arrangeTapped', kind: 'call', card: card() })
  const listing = jane.with({ introVideo: 'https://videos.example/7.mp4' })
  reporter.add({ type: 'playVideo', screen: 'homepage', listing })
  await settled()
  expect(reported).toMatchObject([
    {
      name: 'Arrange Call Button Clicked',
      properties: { availability_call: 'arrange', availability_chat: 'available' },
    },
    {
      name: 'Play Video CTA Clicked',
      properties: { screen: 'homepage', platform: { properties: 'ios' }, listing_id: 7 },
    },
  ])
  expect(reporter.state.navigateToVideoPlayer?.take()).toMatchObject({ videoUrl: listing.introVideo, advisorId: 9 })
})

test('reports name the way that is left to reach somebody who takes no calls', () => {
  const call = part('offline', 'mail')
  expect(callAvailabilityText(jane.withAvailability(new ChatCallAvailability({ call })))).toBe('send_mail')
  expect(callAvailabilityText(new Listing({ id: 1 }))).toBe('offline')
})
