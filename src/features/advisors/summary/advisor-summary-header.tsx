import { useScreenState } from '#core/controller/index.ts'
import { useController } from '#core/navigation/index.ts'
import type { Listing } from '#data/models/listing.ts'
import { StarView } from '#ui/controls/stars.tsx'
import { AdvisorAvatar } from '../cards/advisor-avatar.tsx'
import { decimalText } from '../cards/card-texts.ts'
import { Price } from '../cards/price.tsx'
import { type AdvisorHeaderDetailState, advisorHeaderDetailController } from './advisor-header-detail-controller.ts'
import style from './advisor-summary-header.module.css'

/** With whom a conversation is, and what it costs: stands above the screens around it. */
export function AdvisorSummaryHeader({ listing }: { listing: Listing }) {
  const { isLoading, advisorData, offerTitle } = useScreenState(useController(advisorHeaderDetailController, listing))
  const { price } = listing
  return (
    <header className={style.header}>
      <AdvisorAvatar pictureUrl={listing.picture} diameter={68} />
      <div className={style.about}>
        <h2 className={style.name}>{listing.advisor?.name ?? '-'}</h2>
        {isLoading ? <span className={style.loading} /> : <Rating listing={listing} advisorData={advisorData} />}
        <p className={style.money}>
          <Price offer={offerTitle} price={price === null ? '' : `${price.toFixed(2)}/min`} />
        </p>
      </div>
    </header>
  )
}

function Rating({ listing, advisorData }: Pick<AdvisorHeaderDetailState, 'advisorData'> & { listing: Listing }) {
  const rating = advisorData?.starRating ?? listing.averageRating ?? 0
  const isUnrated = listing.reviewCount === 0 && !advisorData?.reviewCount
  return (
    <p className={style.rating} data-unrated={isUnrated}>
      {isUnrated ? (
        'No Feedback'
      ) : (
        <>
          {decimalText(rating)}
          <StarView rating={rating} size={14} />
        </>
      )}
      <span className={style.count}>({listing.reviewCount})</span>
    </p>
  )
}
