import type { ReactNode } from 'react'
import dollar from '#assets/pictures/offers/dollar.svg'
import type { OfferBanner } from '#data/models/offers.ts'
import { LabelChip } from '#ui/controls/chips.tsx'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import style from './offer-details.module.css'

interface Props {
  offer: OfferBanner
  /** The ways on: buttons, side by side. */
  children: ReactNode
}

/** What an offer gives, and until when. */
export const OfferTerms = ({ offer, children }: Props) => (
  <ScrollingBody bottom={<div className={style.ways}>{children}</div>}>
    <div className={style.page}>
      <img src={dollar} alt="" width={96} height={96} />
      <h2 className={style.title}>{offer.title}</h2>
      <p className={style.details}>{offer.details}</p>
      {offer.expirationDate && offer.expirationDetails && (
        <p className={style.end}>
          <span>Offer Expires</span>
          <span>{offer.expirationDate}</span>
          <LabelChip>{offer.expirationDetails}</LabelChip>
        </p>
      )}
    </div>
  </ScrollingBody>
)
