import coupon from '@material-symbols/svg-400/rounded/confirmation_number-fill.svg?raw'
import { use, useLayoutEffect } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { useController, useNavigation, useReturn } from '#core/navigation/index.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { useWhenOnline } from '#ui/notices/index.ts'
import style from './offer-banner-card.module.css'
import { offerBannerController } from './offer-banner-controller.ts'
import { AreBannersAwaited } from './with-banners.tsx'

/** The offer that the customer can use now, if there is one. */
export function OfferBannerCard() {
  const navigation = useNavigation()
  const whenOnline = useWhenOnline()
  const controller = useController(offerBannerController)
  const { offerBanner } = useScreenState(controller)
  // It may have been used meanwhile, and other ones count for a visitor who has signed in.
  useReturn(() => controller.add({ type: 'load' }))
  const isAwaited = use(AreBannersAwaited)
  useLayoutEffect(() => {
    if (isAwaited) return
    controller.add({ type: 'contentShown' })
    return () => controller.add({ type: 'contentHidden' })
  }, [controller, isAwaited])
  if (!offerBanner) return null

  const open = () => void navigation.pushNamedRoute('offerDetails', { extra: { offerBanner } })
  return (
    <button type="button" className={style.card} onClick={() => whenOnline(open)}>
      <Icon svg={coupon} size={24} />
      <span className={style.text}>
        <span className={style.title}>{offerBanner.title}</span>
        {offerBanner.expirationDetails}
      </span>
      {offerBanner.redeemNow && <span className={style.redeem}>{offerBanner.redeemNow}</span>}
    </button>
  )
}
