import call from '@material-symbols/svg-400/rounded/call.svg?raw'
import chat from '@material-symbols/svg-400/rounded/chat_bubble.svg?raw'
import gift from '#assets/pictures/gift.svg'
import { useNavigation } from '#core/navigation/index.ts'
import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'
import type { Listing } from '#data/models/listing.ts'
import type { OfferType, UserOffer } from '#data/models/user-offers.ts'
import { AdvisorAvatar, AvailabilityActionButton, StatusDot, startConversation } from '#features/advisors/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { Ribbon } from '#ui/controls/ribbon.tsx'
import { dollars } from '#ui/money/dollars.ts'
import style from './offer-card.module.css'
import { endsSoon, offerExpiryText } from './offer-expiry.ts'

interface Props {
  offer: UserOffer
  /** The list in which it stands. */
  type: OfferType
  now: number
}

/** One of the customer's offers, with the ways to use it. */
export function OfferCard({ offer, type, now }: Props) {
  const { listingInfo: listing, offerCampaignGuid, offerBanner } = offer
  return (
    <article className={style.card}>
      {listing ? <AdvisorPart offer={offer} listing={listing} /> : <TextPart offer={offer} />}
      <div className={style.bottom}>
        <span className={style.end} data-soon={endsSoon(offer, type, now)}>
          {offerExpiryText(offer, type, now)}
        </span>
        <div className={style.buttons}>
          {listing && offer.type === 'AdvisorFreeMinutes' && <ConversationButtons listing={listing} />}
          {listing && offerCampaignGuid && <ViewAdvisorsButton offer={offer} campaignGuid={offerCampaignGuid} />}
          {offerBanner && type === 'available' && <RedeemButton offerBanner={offerBanner} />}
        </div>
      </div>
    </article>
  )
}

function AdvisorPart({ offer: { freeMinutes }, listing }: { offer: UserOffer; listing: Listing }) {
  const navigation = useNavigation()
  const { advisor, status, picture, pricePerMinute } = listing
  return (
    <>
      <div className={style.advisor}>
        <span className={style.face}>
          <AdvisorAvatar pictureUrl={picture} diameter={36} />
          {status && (
            <span className={style.status}>
              <StatusDot status={status} size={12} />
            </span>
          )}
        </span>
        <h2 className={style.name}>
          <button
            type="button"
            onClick={() => void navigation.pushNamedRoute('advisorDetail', { extra: { keyListing: listing } })}
          >
            {advisor?.name || 'Advisor'}
          </button>
        </h2>
      </div>
      <p className={style.price}>
        <Ribbon>{minutesText(freeMinutes)}</Ribbon>
        {pricePerMinute !== null && `${dollars(pricePerMinute)}/min`}
      </p>
    </>
  )
}

const minutesText = (count: number) => {
  if (count === 0) return 'no free minutes'
  return count === 1 ? '1 free minute' : `${count} free minutes`
}

const TextPart = ({ offer: { type, title, description } }: { offer: UserOffer }) => (
  <div className={style.text}>
    {type !== 'SystemOffer' && type !== 'PromotionCampaign' && <img src={gift} alt="" width={40} height={40} />}
    <h2 className={style.title}>{title ?? type}</h2>
    {description && <p className={style.description}>{description}</p>}
  </div>
)

function ConversationButtons({ listing }: { listing: Listing }) {
  const navigation = useNavigation()
  const button = (kind: ConversationType, icon: string, name: string) => (
    <AvailabilityActionButton
      availability={listing.availability?.[kind]}
      icon={icon}
      name={name}
      onTap={() => void startConversation(navigation, { listing, kind, source: 'advisor_list' })}
    />
  )
  return (
    <>
      {button('call', call, 'CallButton')}
      {button('chat', chat, 'ChatButton')}
    </>
  )
}

function ViewAdvisorsButton({ offer, campaignGuid }: { offer: UserOffer; campaignGuid: string }) {
  const navigation = useNavigation()
  const extra = {
    advisorListScreenTopicTitleKey: offer.title ?? offer.type,
    subtitleKey: offer.description ?? undefined,
    campaignGuidKey: campaignGuid,
  }
  return (
    <Button onClick={() => void navigation.pushNamedRoute('advisorsListBottomNav', { extra })}>View Advisors</Button>
  )
}

function RedeemButton({ offerBanner }: { offerBanner: NonNullable<UserOffer['offerBanner']> }) {
  const navigation = useNavigation()
  const subState = { type: 'shown', returnsBack: false } as const
  return (
    <Button onClick={() => void navigation.pushNamedRoute('offerDetails', { extra: { offerBanner, subState } })}>
      Redeem
    </Button>
  )
}
