import { useState } from 'react'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useBackHandler, useController, useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import type { AddFundsArgs, AddFundsExtra } from '#data/funds-pages.ts'
import { OfferBanner } from '#data/models/offers.ts'
import { Button } from '#ui/controls/button.tsx'
import { CloseButton } from '#ui/controls/close-button.tsx'
import { ProgressRing } from '#ui/controls/progress-ring.tsx'
import { showErrorDialog } from '#ui/dialogs/index.ts'
import { AmountField } from '#ui/fields/amount-field.tsx'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { dollars } from '#ui/money/dollars.ts'
import { closeAfterPayment } from '../charging/close-after-payment.ts'
import { funds } from '../charging/funds.ts'
import { refusedPaymentText } from '../charging/funds-failure.tsx'
import { paymentQuestions } from '../charging/payment-questions.ts'
import { SelectedPaymentMethodRow, usePaymentMethodChoice } from '../methods/selected-payment-method-row.tsx'
import { OfferTile } from '../offer-tile.tsx'
import { registerPayments } from '../register.ts'
import { type AddFundsState, addFundsController, isEnough } from './add-funds-controller.ts'
import style from './add-funds-screen.module.css'

services.load(registerPayments)

export default function AddFundsScreen() {
  const navigation = useNavigation()
  const page = usePage('addFunds')
  const [args] = useState(() => readArgs(page.extra))
  const pageBelow = navigation.pages[navigation.pages.indexOf(page) - 1]
  const tryAgain = async () => {
    await showErrorDialog(page, refusedPaymentText)
    return false
  }
  const controller = useController(addFundsController, args, paymentQuestions(navigation, page, tryAgain))
  const state = useScreenState(controller)
  useReactions(controller, ({ ended }) => {
    // After a reload, nobody is there any more to tell of the offer.
    ended?.take((end) => void closeAfterPayment(navigation, page, end, pageBelow?.name === 'offerDetails'))
  })
  const isCharging = useScreenState(services.get(funds))
  useBackHandler(() => false, isCharging)
  useReturn(() => state.step === 'failed' && controller.add({ type: 'load' }))

  const choice = {
    source: pageBelow?.name ?? '',
    onChosen: (method: NonNullable<AddFundsState['method']>) => controller.add({ type: 'methodChosen', method }),
  }
  const choose = usePaymentMethodChoice(state.method, choice)
  const hasTyped = state.amount !== ''
  const isInvalid = hasTyped && !isEnough(state)
  return (
    <TopBarPage
      title="Add funds"
      onBack={null}
      actions={<CloseButton disabled={isCharging} onClick={() => void navigation.back()} />}
    >
      <ScrollingBody
        bottom={
          <Button
            isWide
            disabled={state.step !== 'ready' || !hasTyped || isInvalid}
            isBusy={state.isPaying}
            onClick={() => (state.method ? controller.add({ type: 'submitted' }) : void choose())}
          >
            Add funds
          </Button>
        }
      >
        {/* What is being paid can't be changed any more. */}
        <div className={style.form} inert={state.isPaying}>
          {args.offer ? <OfferTile offer={args.offer} /> : <p className={style.caption}>Please Add Funds</p>}
          <AmountField
            label="Amount"
            name="amount"
            errorText={isInvalid && state.minimum > 0 ? messageFor(state, args.offer) : null}
            onChange={(amount) => controller.add({ type: 'amountChanged', amount })}
          />
          {args.offer && <Reward state={state} offer={args.offer} />}
          {state.step === 'failed' ? (
            <RetryLine
              message="Your payment methods couldn’t be loaded."
              onRetry={() => controller.add({ type: 'load' })}
            />
          ) : state.step === 'ready' ? (
            <SelectedPaymentMethodRow {...choice} method={state.method} expiration={state.expiration} />
          ) : (
            <div className={style.awaited}>
              <ProgressRing size={24} label="Loading your payment method" />
            </div>
          )}
        </div>
      </ScrollingBody>
    </TopBarPage>
  )
}

const readArgs = ({ offer, ...args }: AddFundsExtra = { source: 'add_funds_myaccount' }): AddFundsArgs =>
  offer ? { ...args, offer: OfferBanner.fromJson(offer) } : args

const messageFor = ({ minimum }: AddFundsState, offer?: OfferBanner) =>
  offer ? `Please add at least ${dollars(minimum)} to redeem this offer` : `Please add at least $${minimum}`

/** What the offer adds, once the amount is high enough. */
function Reward({ state, offer }: { state: AddFundsState; offer: OfferBanner }) {
  const { rewardAmount, rewardType } = offer.offer
  if (rewardType !== 'money') return null
  const isRedeemed = isEnough(state)
  return (
    <dl className={style.reward}>
      <div>
        <dt>Promo</dt>
        <dd>{isRedeemed || !state.amount ? dollars(rewardAmount) : <s>{dollars(rewardAmount)}</s>}</dd>
      </div>
      <div className={style.total}>
        <dt>Total</dt>
        <dd>{dollars(Number(state.amount) + (isRedeemed ? rewardAmount : 0))}</dd>
      </div>
    </dl>
  )
}
