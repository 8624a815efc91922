import { createContext, type ReactNode, useEffect, useState } from 'react'
import { services } from '#core/locator/service-locator.ts'
import { useController } from '#core/navigation/index.ts'
import type { OfferKind } from '#data/customer/last-offers.ts'
import { offers } from '#data/customer/offers.ts'
import { offerBannerController } from './offer-banner-controller.ts'
import style from './with-banners.module.css'

interface Props {
  /** Those that the page asks for. */
  kinds: readonly OfferKind[]
  children: ReactNode
}

/** Whether the page's content still waits for its banners. */
export const AreBannersAwaited = createContext(false)

/**
 * A page's content that has banners above it. It appears together with them, or after a moment without: what comes in later
 * would push it away from under a finger.
 */
export function WithBanners({ kinds, children }: Props) {
  const { last } = services.get(offers)
  useController(offerBannerController)
  const [areKnown, setKnown] = useState(() => last.areKnown(kinds))
  useEffect(() => {
    if (!areKnown) void last.whenKnown(kinds).then(() => setKnown(true))
  }, [last, kinds, areKnown])
  return (
    <div className={style.content} data-waiting={!areKnown}>
      <AreBannersAwaited value={!areKnown}>{children}</AreBannersAwaited>
    </div>
  )
}
