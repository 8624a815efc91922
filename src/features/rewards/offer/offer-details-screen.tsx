import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import type { FundsOutcome } from '#data/funds-pages.ts'
import type { RewardType } from '#data/models/offers.ts'
import { Button } from '#ui/controls/button.tsx'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { useWhenOnline } from '#ui/notices/index.ts'
import { registerRewards } from '../register.ts'
import { OfferOutcome } from './offer-outcome.tsx'
import { offerRedemptionController } from './offer-redemption-controller.ts'
import { OfferTerms } from './offer-terms.tsx'

services.load(registerRewards)

const source = 'redeem_offer'

/** One offer: its terms, the way to redeem it, and what came of that. */
export default function OfferDetailsScreen() {
  const navigation = useNavigation()
  const whenOnline = useWhenOnline()
  const { offerBanner: offer, subState: start = { type: 'shown', returnsBack: false } } = usePage('offerDetails').extra
  const controller = useController(offerRedemptionController, offer.offer, start)
  const { subState, isLoading } = useScreenState(controller)
  const checkAgain = () => controller.add({ type: 'checkAgain' })
  useReturn(checkAgain)
  useReactions(controller, ({ navigateToAddFundsOffer, navigateToAddPaymentMethod }) => {
    navigateToAddFundsOffer?.take((reward) => void pay(reward))
    navigateToAddPaymentMethod?.take(() => void addPaymentMethod())
  })

  /** Both pages charge together with this offer or not at all. */
  async function pay(reward: RewardType) {
    if (reward === 'money')
      goOnAfter(await navigation.pushNamedRoute('addFunds', { extra: { source, offer: offer.toJson() } }))
    if (reward !== 'time') return
    const payload = { isChat: false, source, offer }
    goOnAfter(await navigation.pushNamedRoute('preConversationFunds', { extra: { payload } }))
  }

  function goOnAfter(outcome: FundsOutcome | undefined) {
    if (outcome?.type === 'fundsAddedWithOffer') controller.add({ type: 'offerRedeemed', balance: outcome.balance })
    if (outcome?.type === 'offerNotQualified') controller.add({ type: 'offerRedeemFailed' })
    if (outcome?.type === 'fundsAdded') controller.add({ type: 'paymentUnconfirmed' })
  }

  async function addPaymentMethod() {
    const added = await navigation.pushNamedRoute('paymentMethod', { extra: { mode: 'add', source, offer } })
    if (added) controller.add({ type: added === 'offerNotQualified' ? 'offerRedeemFailed' : 'redeemOfferRequested' })
  }

  const close = () => void navigation.back()
  return (
    <TopBarPage title="Offer Details">
      <LoadingOverlay isLoading={isLoading}>
        {subState.type !== 'shown' ? (
          <OfferOutcome offer={offer} outcome={subState} onCheckAgain={checkAgain} onClose={close} />
        ) : (
          <OfferTerms offer={offer}>
            {offer.isPrequalified ? (
              <>
                <Button kind="outlined" onClick={close}>
                  Later
                </Button>
                <Button onClick={() => whenOnline(() => controller.add({ type: 'redeemOfferRequested' }))}>
                  Redeem Now
                </Button>
              </>
            ) : subState.returnsBack ? (
              <Button onClick={close}>Back</Button>
            ) : (
              <Button onClick={() => void navigation.pushNamedRoute('topics')}>Explore categories</Button>
            )}
          </OfferTerms>
        )}
      </LoadingOverlay>
    </TopBarPage>
  )
}
