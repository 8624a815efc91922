import { useState } from 'react'
import exploreAdvisors from '#assets/pictures/explore-advisors.svg'
import { AvailabilityStatus, ChatCallAvailability } from '#data/models/advisor-status.ts'
import { Advisor, Listing, ListingOffer } from '#data/models/listing.ts'
import { Discounts } from '#data/models/remote-content.ts'
import { State, States } from '#ui/gallery/states.tsx'
import { AdvisorCardPlaceholder } from './advisor-card-placeholder.tsx'
import { AdvisorListingCard, type CardActions } from './advisor-listing-card.tsx'
import { CompactAdvisorCard } from './compact-advisor-card.tsx'
import { SeeAllTile } from './see-all-tile.tsx'

const part = (status: 'available' | 'busy' | 'offline', action: 'arrange' | 'mail' | null = null) =>
  new AvailabilityStatus({ status, action })
const available = new ChatCallAvailability({ chat: part('available'), call: part('available') })
const busy = new ChatCallAvailability({ chat: part('busy', 'arrange'), call: part('busy', 'arrange') })
const offline = new ChatCallAvailability({ chat: part('offline'), call: part('offline', 'mail') })

const imani = new Listing({
  id: 20001,
  title: 'Clear, kind tarot for love and for the crossroads in between.',
  pricePerMinute: 4.99,
  averageRating: 4.9,
  reviewCount: 3214,
  lifetimeTransactionCount: 12480,
  profilePictureUrl: '/sandbox/pictures/advisors/20001.webp',
  advisor: new Advisor({ id: 5001, name: 'Imani', optedIntoOffers: true }),
}).withAvailability(available)

const longName = new Advisor({ id: 1, name: 'Maximiliana-Theodora of the Seven Northern Lighthouses and the Sea' })
const longTitle = `${'I read the cards for those who stand between two roads and would like to see a little further. '.repeat(4)}`
const campaign = new Discounts({
  campaignGuid: '1',
  name: '',
  description: '',
  shortTitle: '',
  longTitle: '',
  discount: 20,
  discountType: 'percentage',
})

export default function CardStates() {
  const [hearts, setHearts] = useState<ReadonlySet<number>>(new Set())
  const [actions] = useState<CardActions>(() => ({
    open: () => {},
    converse: () => {},
    playVideo: () => {},
    toggleFavorite: ({ id }) =>
      setHearts((before) =>
        before.has(id) ? new Set([...before].filter((other) => other !== id)) : new Set([...before, id]),
      ),
  }))
  const card = (
    listing: Listing,
    more: { offerTitle?: string; promotion?: Discounts; showLikeButton?: boolean } = {},
  ) => (
    <div style={{ inlineSize: '100%' }}>
      <AdvisorListingCard
        listing={listing.with({ isFavorite: hearts.has(listing.id) })}
        actions={actions}
        offerTitle=""
        showLikeButton
        {...more}
      />
    </div>
  )
  return (
    <States>
      <State name="Available, with an offer">{card(imani, { offerTitle: '3 free minutes' })}</State>
      <State name="Busy, with a video">
        {card(imani.with({ id: 2, introVideo: 'video.mp4' }).withAvailability(busy))}
      </State>
      <State name="Offline, for a visitor">{card(imani.withAvailability(offline), { showLikeButton: false })}</State>
      <State name="In a campaign">{card(imani.with({ pricePerMinute: 2.4 }), { promotion: campaign })}</State>
      <State name="Very long texts">
        {card(
          imani.with({
            id: 3,
            advisor: longName,
            title: longTitle,
            offer: new ListingOffer({ shortDescription: longTitle }),
          }),
        )}
      </State>
      <State name="No picture, no reviews, a price of zero">
        {card(
          imani.with({
            id: 4,
            ...{ profilePictureUrl: null, reviewCount: 0, lifetimeTransactionCount: 0, pricePerMinute: 0 },
            ...{ title: null, tags: ['Tarot', 'Love'] },
          }),
        )}
      </State>
      <State name="Nothing known">{card(new Listing({ id: 5 }))}</State>
      <State name="Favorites on the home page" isFull>
        <div style={{ display: 'flex', gap: 12, overflowX: 'auto', padding: '4px 16px', blockSize: 300 }}>
          <CompactAdvisorCard
            listing={imani.with({ isFavorite: true })}
            actions={actions}
            offerTitle="3 free minutes"
          />
          <CompactAdvisorCard
            listing={imani.with({ advisor: longName }).withAvailability(busy)}
            actions={actions}
            offerTitle=""
          />
          <SeeAllTile picture={exploreAdvisors} label={'Explore\nAdvisors'} onTap={() => {}} />
        </div>
      </State>
      <State name="Loading">
        <AdvisorCardPlaceholder />
      </State>
    </States>
  )
}
