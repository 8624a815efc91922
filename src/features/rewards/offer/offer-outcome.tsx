import type { ReactNode } from 'react'
import coupon from '#assets/pictures/coupon.svg'
import notRedeemed from '#assets/pictures/offers/not-redeemed.svg'
import redeemed from '#assets/pictures/offers/redeemed.svg'
import seal from '#assets/pictures/seal.svg'
import shield from '#assets/pictures/shield.svg'
import { BalanceValue } from '#data/models/funds.ts'
import type { OfferBanner } from '#data/models/offers.ts'
import { Button } from '#ui/controls/button.tsx'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import style from './offer-details.module.css'
import { isFree, type OfferDetailsState } from './offer-redemption-controller.ts'

interface Props {
  offer: OfferBanner
  outcome: Exclude<OfferDetailsState['subState'], { type: 'shown' }>
  onCheckAgain(): void
  onClose(): void
}

/** How a redemption has ended. */
export function OfferOutcome({ offer, outcome, onCheckAgain, onClose }: Props) {
  switch (outcome.type) {
    case 'redeemed': {
      const { monetary, offerPromotionMinutes } = new BalanceValue(outcome.balance ?? {})
      return (
        <Ending picture={redeemed} title="Offer Redeemed!" bottom={<Wide onClick={onClose}>Done</Wide>}>
          <p className={style.title}>{offer.title}</p>
          {outcome.balance && (
            <dl className={style.balance}>
              <div>
                <dt>Your balance is now</dt>
                <dd>{monetary.toFixed(2)}</dd>
              </div>
              {offerPromotionMinutes > 0 && (
                <div>
                  <dt>Offer minutes -</dt>
                  <dd>{offerPromotionMinutes} min</dd>
                </div>
              )}
            </dl>
          )}
        </Ending>
      )
    }
    case 'notQualified':
      return (
        <Ending title="Oops!" isAccented bottom={<Wide onClick={onClose}>Close</Wide>}>
          <p className={style.message}>
            {'We’re sorry. You are not qualified for offer:\n'}
            <strong>{offer.title}</strong>
            {'\nYour card has not been charged.'}
          </p>
          <ul className={style.assurances}>
            <Assurance picture={shield} title="Secure Payment">
              Trusted by millions of customers.
            </Assurance>
            <Assurance picture={seal} title="Satisfaction Guarantee">
              Every conversation on Vixo is backed.
            </Assurance>
          </ul>
        </Ending>
      )
    case 'failed':
      return (
        <Ending picture={notRedeemed} title="Offer Couldn’t Be Redeemed!" bottom={<Wide onClick={onClose}>Done</Wide>}>
          <p className={style.message}>{'Something went wrong.\n Please try again later.'}</p>
        </Ending>
      )
    case 'unconfirmed':
      return (
        <Ending
          picture={coupon}
          title="Not Confirmed Yet"
          bottom={
            <>
              <Wide onClick={onCheckAgain}>Check Again</Wide>
              <Button kind="text" onClick={onClose}>
                Later
              </Button>
            </>
          }
        >
          <p className={style.message}>
            {isFree(offer.offer)
              ? 'The answer got lost on its way, so the offer may be yours already.'
              : 'Your payment hasn’t been confirmed yet. The offer is yours as soon as it has arrived. Please don’t pay again.'}
          </p>
        </Ending>
      )
  }
}

interface EndingProps {
  picture?: string
  title: string
  isAccented?: boolean
  bottom: ReactNode
  children: ReactNode
}

const Ending = ({ picture, title, isAccented, bottom, children }: EndingProps) => (
  <ScrollingBody bottom={bottom}>
    <div className={style.page}>
      {picture && <img src={picture} alt="" width={96} height={96} />}
      <div role="status">
        <h2 className={isAccented ? style.title : style.heading}>{title}</h2>
      </div>
      {children}
    </div>
  </ScrollingBody>
)

const Wide = (props: { onClick(): void; children: ReactNode }) => <Button isWide {...props} />

const Assurance = ({ picture, title, children }: { picture: string; title: string; children: ReactNode }) => (
  <li>
    <img src={picture} alt="" width={40} height={40} />
    <strong>{title}</strong>
    <span>{children}</span>
  </li>
)
