import { type ReactNode, useEffect, useId, useRef } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useBackHandler, useReturn } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { RadioRow } from '#ui/controls/choice-rows.tsx'
import { AmountField } from '#ui/fields/amount-field.tsx'
import type { FieldHandle } from '#ui/fields/use-text.ts'
import { bringIntoSight } from '#ui/layout/bring-into-sight.ts'
import { AwaitedResultsView } from '#ui/layout/empty-results-view.tsx'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import { useWhenOnline } from '#ui/notices/index.ts'
import { funds } from '../charging/funds.ts'
import { SelectedPaymentMethodRow, usePaymentMethodChoice } from '../methods/selected-payment-method-row.tsx'
import { OfferTile } from '../offer-tile.tsx'
import { AmountTiles } from './amount-tiles.tsx'
import type { FundsStepController } from './funds-step-controller.ts'
import { amountError, canConfirm, isWalletInTheWay } from './funds-step-state.ts'
import style from './funds-step-view.module.css'

interface Props {
  controller: FundsStepController
  isChat: boolean
  /** The screen, for reports about a change of the payment method. */
  source: string
  /** Stands below the choices. */
  children?: ReactNode
  /** Stays in sight below what scrolls. */
  buttons: ReactNode
}

/** The choices of a customer who is asked for money around a conversation. */
export function FundsStepView({ controller, isChat, source, children, buttons }: Props) {
  const state = useScreenState(controller)
  const isCharging = useScreenState(services.get(funds))
  useBackHandler(() => false, isCharging)
  useReturn(() => state.step === 'failed' && controller.add({ type: 'load' }))
  return (
    <ScrollingBody bottom={buttons}>
      {state.step !== 'ready' ? (
        <AwaitedResultsView hasFailed={state.step === 'failed'} onRetry={() => controller.add({ type: 'load' })} />
      ) : (
        // What is being paid can't be changed any more.
        <div className={style.choices} inert={state.isPaying}>
          <PayOptions controller={controller} isChat={isChat} />
          {state.offer && <OfferTile offer={state.offer} />}
          <SelectedPaymentMethodRow
            method={state.method}
            source={source}
            includeWallet={isChat}
            onChosen={(method) => controller.add({ type: 'methodChosen', method })}
          />
          {isWalletInTheWay(state) && (
            <p ref={bringIntoSight} className={style.warning} role="alert">
              Apple Pay cannot be used for Tavel Pay. Please select another payment method.
            </p>
          )}
          {children}
        </div>
      )}
    </ScrollingBody>
  )
}

/** Pays what is chosen. A customer without a payment method chooses one first. */
export function ConfirmButton({
  controller,
  isChat,
  source,
  isWide,
}: Pick<Props, 'controller' | 'isChat' | 'source'> & { isWide?: boolean }) {
  const state = useScreenState(controller)
  const whenOnline = useWhenOnline()
  const choose = usePaymentMethodChoice(state.method, {
    source,
    includeWallet: isChat,
    onChosen: (method) => controller.add({ type: 'methodChosen', method }),
  })
  return (
    <Button
      isWide={isWide}
      disabled={!canConfirm(state)}
      isBusy={state.isPaying}
      onClick={() => whenOnline(() => (state.method ? controller.add({ type: 'confirmed' }) : void choose()))}
    >
      Confirm
    </Button>
  )
}

/** Paying before or afterwards, where the customer may choose. */
function PayOptions({ controller, isChat }: Pick<Props, 'controller' | 'isChat'>) {
  const { isPostPayOffered, payOption } = useScreenState(controller)
  const name = useId()
  if (!isPostPayOffered) return <Amounts controller={controller} />
  const row = (option: 'prePay' | 'postPay', title: string) => (
    <RadioRow
      name={name}
      checked={payOption === option}
      onChange={() => controller.add({ type: 'payOptionChosen', option })}
    >
      {title}
    </RadioRow>
  )
  return (
    <div className={style.options}>
      <section className={style.option}>
        {row('postPay', isChat ? 'Pay after chat with Tavel Pay' : 'Pay after call')}
        {payOption === 'postPay' && (
          <p className={style.explanation}>
            Tavel Pay keeps you in your conversation without interruptions by charging your card every 10 minutes, and
            you will be refunded any remaining balance at the end of chat or call
          </p>
        )}
      </section>
      <section className={style.option}>
        {row('prePay', isChat ? 'Pay before chat' : 'Pay before call')}
        {payOption === 'prePay' && <Amounts controller={controller} />}
      </section>
    </div>
  )
}

function Amounts({ controller }: Pick<Props, 'controller'>) {
  const state = useScreenState(controller)
  const { tiles, tile, typed, minutes } = state
  const error = amountError(state)
  const field = useRef<FieldHandle>(null)
  const answer = useRef<HTMLParagraphElement>(null)
  const hasTyped = typed !== ''
  useEffect(() => {
    if (hasTyped) bringIntoSight(answer.current)
    else field.current?.setText('')
  }, [hasTyped])
  return (
    <div className={style.amounts}>
      <AmountTiles
        tiles={tiles}
        chosen={tile}
        onChoose={(chosen) => controller.add({ type: 'tileChosen', tile: chosen })}
      />
      <div>
        <AmountField
          ref={field}
          label="Or Input Funds"
          below={1000}
          initialText={typed && `$${typed}`}
          isValid={!error}
          messageLines={0}
          onChange={(amount) => controller.add({ type: 'amountTyped', amount })}
        />
        <p ref={answer} className={error ? style.error : style.minutes} role="status">
          {error ?? (minutes === 'loading' ? '… min' : typeof minutes === 'number' && `${minutes} min`)}
        </p>
      </div>
      {minutes === 'failed' && (
        <RetryLine
          message="We couldn’t find out how long this lasts."
          onRetry={() => controller.add({ type: 'amountTyped', amount: typed })}
        />
      )}
    </div>
  )
}
