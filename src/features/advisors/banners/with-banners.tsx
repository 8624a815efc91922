import { createContext, type ReactNode, use, useEffect, useEffectEvent, useLayoutEffect, useState } from 'react'
import { useIsInSight } from '#core/controller/index.ts'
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

/**
 * What a banner says, or nothing. Once the content below it can be tapped, a banner neither comes nor goes until the
 * customer is back on the page; only its words may change.
 */
export function useSettled<Words>(words: Words | null): Words | null {
  const isAwaited = use(AreBannersAwaited)
  const isInSight = useIsInSight()
  const [settled, setSettled] = useState(words)
  const settle = useEffectEvent(() => setSettled(words))
  // biome-ignore lint/correctness/useExhaustiveDependencies: then the content comes into sight
  useLayoutEffect(() => settle(), [isAwaited, isInSight])
  return isAwaited || !words === !settled ? words : settled
}
