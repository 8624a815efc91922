import { renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { services } from '#core/locator/service-locator.ts'
import { OnPage, testPages } from '#core/navigation/test-pages.tsx'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import type { PreConversationArgs } from '#data/conversation-args.ts'
import { StoredUser, storedUser } from '#data/customer/stored-user.ts'
import type { Listing } from '#data/models/listing.ts'
import { FilterParams, ListingSort } from '#data/models/listing-filters.ts'
import { DialogStack } from '#ui/dialogs/dialog-stack.ts'
import { Listings } from '../listings/listings.ts'
import { StoredFilters, storedFilters } from '../listings/stored-filters.ts'
import { ListingCarouselController } from './listing-carousel-controller.ts'
import { useCardActions } from './use-card-actions.ts'

const featured = new ListingSort({ id: 3, defaultSort: true, displayName: '', sortType: 'FeaturedListings' })

let marketplace: TestMarketplace
let listing: Listing
let reported: string[]

beforeEach(async () => {
  marketplace = new TestMarketplace()
  reported = []
  const search = { pageNumber: 1, limit: 1, filter: new FilterParams() }
  listing = (await new Listings(marketplace.api, 'ios').searchListings(search)).listings![0]!
  const { api, store } = marketplace
  services.load((services) => {
    services.lazySingleton(storedUser, () => new StoredUser(store))
    services.lazySingleton(storedFilters, () => new StoredFilters(api, store, [featured]))
  })
})

/** A list of advisors on its page, with all that can be opened from there. */
function openList() {
  const stack = testPages('list', 'auth', 'advisorDetail', 'preConversation')
  const page = stack.top
  const list = { page: 1, pageSize: 20, source: 'advisor_list' }
  const trackEvent = (name: string) => void reported.push(name)
  const reporter = new ListingCarouselController({ trackEvent }, new Listings(marketplace.api, 'ios'), 'ios', list)
  const toggleFavorite = vi.fn()
  const onReturn = vi.fn()
  const { result } = renderHook(
    () =>
      useCardActions(reporter, {
        ...{ source: 'advisor_list', chatSource: 'categoryListings', sortedBy: featured, toggleFavorite, onReturn },
        describe: (listing) => ({ listing, position: 0, categoryId: 0, impressionKey: '0' }),
      }),
    {
      wrapper: ({ children }) => (
        <OnPage stack={stack} page={page} network={marketplace.connectivity}>
          {children}
        </OnPage>
      ),
    },
  )
  return { actions: result.current, stack, page, toggleFavorite, onReturn }
}

test('a chat starts from a card, and the place that the advisor has paid for is counted', async () => {
  const { actions, stack, onReturn } = openList()
  actions.converse(listing, 'chat')
  expect(stack.top).toMatchObject({
    name: 'preConversation',
    extra: { listing, isChat: true, source: 'advisor_list', webtrackId: '218' },
  })
  const { onDone } = stack.top.extra as PreConversationArgs
  onDone?.()
  expect(onReturn).toHaveBeenCalledOnce()
  await expect.poll(() => marketplace.control.reports).toMatchObject([{ name: 'featured click' }])
  expect(reported).toEqual(['Chat Now Button Clicked'])
})

test('the list hears when the customer is back from a profile', async () => {
  const { actions, stack, onReturn } = openList()
  actions.open(listing)
  expect(stack.top).toMatchObject({ name: 'advisorDetail', extra: { keyListing: listing } })
  expect(onReturn).not.toHaveBeenCalled()
  stack.top.pop()
  await settled()
  expect(onReturn).toHaveBeenCalledOnce()
})

test('without a network a tap says so until that is back, and opens nothing', async () => {
  marketplace.control.isOffline = true
  await marketplace.connectivity.start()
  const { actions, stack, page } = openList()
  actions.open(listing)
  actions.converse(listing, 'call')
  expect(stack.top).toBe(page)
  expect(DialogStack.of(page).dialogs).toHaveLength(1)
  expect(reported).toEqual([])
  marketplace.control.isOffline = false
  await marketplace.clock.advance(2_000)
  expect(DialogStack.of(page).top).toBeUndefined()
})

test('a visitor signs in before an advisor gets the heart', async () => {
  const { actions, stack, toggleFavorite } = openList()
  actions.toggleFavorite(listing)
  await expect.poll(() => stack.top.name).toBe('auth')
  expect(toggleFavorite).not.toHaveBeenCalled()
  stack.top.pop(true)
  await expect.poll(() => toggleFavorite).toHaveBeenCalledExactlyOnceWith(listing)
})
