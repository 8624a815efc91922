import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { beforeEach, expect, test } from 'vitest'
import { services } from '#core/locator/service-locator.ts'
import { OnPage, testPages } from '#core/navigation/test-pages.tsx'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import type { PreConversationArgs } from '#data/conversation-args.ts'
import { Offers, offers } from '#data/customer/offers.ts'
import { StoredUser, storedUser } from '#data/customer/stored-user.ts'
import { AvailabilityStatus, ChatCallAvailability } from '#data/models/advisor-status.ts'
import { Data, Listing } from '#data/models/listing.ts'
import { OfferBannerController, offerBannerController } from '../banners/offer-banner-controller.ts'
import { Listings } from '../listings/listings.ts'
import type { AdvisorDetailController, AdvisorDetailEvent } from './advisor-detail-controller.ts'
import { AdvisorDetailPage } from './advisor-detail-page.tsx'
import { ListingReviewsController } from './listing-reviews-controller.ts'

let marketplace: TestMarketplace

beforeEach(() => {
  marketplace = new TestMarketplace()
  const { api, store } = marketplace
  services.load((services) => {
    services.lazySingleton(storedUser, () => new StoredUser(store))
    services.lazySingleton(offers, () => new Offers(api, services.get(storedUser), store))
    services.factory(offerBannerController, () => {
      return new OfferBannerController(services.get(offers), marketplace.clock)
    })
  })
})

const availability = new ChatCallAvailability({
  chat: new AvailabilityStatus({ status: 'available' }),
  call: new AvailabilityStatus({ status: 'busy', action: 'arrange' }),
})

/** The profile of an advisor who has become cheaper since the list was loaded. */
function openProfile(profile: Partial<Data> = {}) {
  const stack = testPages('advisorDetail', 'preConversation', 'preArrangeConversation')
  const events: AdvisorDetailEvent[] = []
  const detail = {
    state: {
      profile: new Data({ listingId: 7, pricePerMinute: 2, availability, ...profile }),
      ...{ isLoaded: true, hasFailed: false, offerTitle: '', isAuthenticated: false, navigateToVideoPlayer: null },
      chatWebtrackId: '218',
    },
    listen: () => () => {},
    add: (event: AdvisorDetailEvent) => void events.push(event),
  } as unknown as AdvisorDetailController
  const reviews = new ListingReviewsController(new Listings(marketplace.api, 'ios'), 20001)
  reviews.begin()
  render(
    <OnPage stack={stack} page={stack.top} network={marketplace.connectivity}>
      <AdvisorDetailPage
        listing={new Listing({ id: 7, name: 'Imani', pricePerMinute: 3 })}
        load={{ type: 'load', categoryId: 588, chatWebtrackId: '218' }}
        detail={detail}
        reviews={reviews}
      />
    </OnPage>,
  )
  return { stack, events }
}

test('a chat starts at the price that the profile shows, and refreshes it afterwards', async () => {
  const { stack, events } = openProfile()
  expect(screen.getByText('$2.00/min')).toBeDefined()
  await userEvent.click(screen.getByRole('button', { name: 'Chat' }))
  const extra = stack.top.extra as PreConversationArgs
  expect(extra).toMatchObject({ isChat: true, source: 'Advisor Detail Page', webtrackId: '218' })
  expect(extra.listing).toMatchObject({ name: 'Imani', pricePerMinute: 2, status: 'available' })
  extra.onDone?.()
  expect(events).toEqual([
    { type: 'conversationNowClicked', isChat: true },
    { type: 'load', categoryId: 588 },
  ])
})

test('arranging a call opens one page', async () => {
  const { stack, events } = openProfile()
  await userEvent.click(screen.getByRole('button', { name: 'Arrange Call' }))
  expect(stack.pages.map(({ name }) => name)).toEqual(['advisorDetail', 'preArrangeConversation'])
  expect(events).toEqual([{ type: 'arrangeClicked', kind: 'call' }])
})

test('nobody is told a price that is not known, or led to an advisor who is gone', async () => {
  const { stack } = openProfile({ pricePerMinute: null, availability: new ChatCallAvailability() })
  expect(screen.queryByText(/\/min/)).toBeNull()
  await userEvent.click(screen.getByRole('button', { name: 'Chat' }))
  expect(stack.pages).toHaveLength(1)
})

test.each([
  [-1, 0],
  [0.4, 1],
  [1000, 5],
])('a profile with a rating of %d draws %d stars', (starRating, stars) => {
  openProfile({ reviewCount: 3, starRating })
  const rating = screen.getByRole('button', { name: '3 reviews' }).parentElement!
  expect(rating.querySelectorAll('svg')).toHaveLength(stars)
})

test('a profile catches up by itself when the network is back', async () => {
  marketplace.control.isOffline = true
  const { events } = openProfile({ reviewCount: 3 })
  await marketplace.connectivity.start()
  await screen.findByText('The reviews couldn’t be loaded.')
  marketplace.control.isOffline = false
  await marketplace.clock.advance(2_000)
  expect(events).toEqual([{ type: 'load', categoryId: 588, chatWebtrackId: '218' }])
  await screen.findByText('Showing 1 to 5')
})
