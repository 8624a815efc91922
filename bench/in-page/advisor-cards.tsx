import { createRoot } from 'react-dom/client'
import { AvailabilityStatus, ChatCallAvailability } from '#data/models/advisor-status.ts'
import { AdvisorListings, type Listing } from '#data/models/listing.ts'
import { AdvisorListingCard, type CardActions } from '#features/advisors/cards/advisor-listing-card.tsx'
import { List } from '#ui/lists/list.tsx'
import type { MeasureCode } from '../bench.ts'
import { frame, scrollToTheEnd } from '../scrolling.ts'

const nothing = () => {}
const actions: CardActions = { open: nothing, converse: nothing, toggleFavorite: nothing, playVideo: nothing }
const idOf = ({ id }: Listing) => id
const drawCard = (listing: Listing) => (
  <AdvisorListingCard listing={listing} actions={actions} offerTitle="3 free minutes" showLikeButton />
)

/** The local marketplace draws its portraits. Phones get photos, which cost the page less. */
async function takePhoto(drawing: string) {
  const image = new Image(200, 200)
  image.src = drawing
  await image.decode()
  const canvas = new OffscreenCanvas(200, 200)
  canvas.getContext('2d')!.drawImage(image, 0, 0, 200, 200)
  return URL.createObjectURL(await canvas.convertToBlob({ type: 'image/jpeg' }))
}

/** Those of the local marketplace, over and over. */
async function fetchAdvisors(count: number) {
  const { listings } = AdvisorListings.fromJson(await (await fetch('/api/v2/listings?limit=50')).json())
  const advisors = listings!.filter(({ profilePictureUrl }) => profilePictureUrl)
  const photos = await Promise.all(advisors.map(({ profilePictureUrl }) => takePhoto(profilePictureUrl!)))
  return Array.from({ length: count }, (_, id) => {
    const place = id % advisors.length
    return advisors[place]!.with({ id, profilePictureUrl: photos[place]! })
  })
}

const measureAdvisorCards: MeasureCode = async (screen) => {
  screen.style.cssText = 'display: grid; block-size: 844px; inline-size: 390px'
  const root = createRoot(screen)
  const show = (rows: readonly Listing[]) =>
    root.render(
      <List label="Advisors" rows={rows} rowKey={idOf}>
        {drawCard}
      </List>,
    )
  const advisors = await fetchAdvisors(500)
  show(advisors)
  for (let i = 0; i < 20; i++) await frame()

  const drawn = new Set<Element | null>()
  const observer = new MutationObserver((changes) => {
    for (const { target } of changes) {
      const element = target instanceof Element ? target : target.parentElement
      drawn.add(element!.closest('article'))
    }
  })
  observer.observe(screen, { subtree: true, childList: true, attributes: true, characterData: true })
  const busy = new AvailabilityStatus({ status: 'busy', action: 'arrange' })
  const availability = new ChatCallAvailability({ chat: busy, call: busy })
  show(advisors.map((advisor) => (advisor.id === 1 ? advisor.withAvailability(availability) : advisor)))
  for (let i = 0; i < 5; i++) await frame()
  observer.disconnect()

  return {
    'Cards drawn again when an advisor becomes busy': `${drawn.size} (1 at most)`,
    'Scrolling through 500 advisors, frames that came late': await scrollToTheEnd(screen.querySelector('section')!),
  }
}

export default measureAdvisorCards
