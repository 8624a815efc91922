import { useScreenState } from '#core/controller/index.ts'
import { useNavigation } from '#core/navigation/index.ts'
import { AdvisorSummaryHeader } from '#features/advisors/index.ts'
import { SelectedPaymentMethodRow } from '#features/payments/index.ts'
import { Form } from '#ui/fields/form.tsx'
import { PhoneEntryField } from '#ui/fields/phone-entry-field.tsx'
import { PromoStrip } from '#ui/layout/promo-strip.tsx'
import { DiscountedFeeList, FeeWarningLine, TotalChargedView } from '#ui/money/fees.tsx'
import { useWhenOnline } from '#ui/notices/index.ts'
import { PaymentMethodStepView } from '../set-up/payment-method-step-view.tsx'
import type { ConfirmConversationController } from './confirm-conversation-controller.ts'
import style from './conversation-terms.module.css'
import { MinutesPanel } from './minutes-panel.tsx'

interface Props {
  controller: ConfirmConversationController
  formId: string
  /** The customer wants to begin, and every field is valid. */
  onSubmit(): void
}

/** With whom, for how long, what it costs, what pays for it, and where to call. */
export function ConversationTerms({ controller, formId, onSubmit }: Props) {
  const navigation = useNavigation()
  const whenOnline = useWhenOnline()
  const state = useScreenState(controller)
  const { isChat, phone, feesError } = state
  const listing = state.listing!
  const { fees } = state.feesEnvelop!
  const banner = fees.charges[0]?.discount?.displayText
  const discounted = fees.charges.filter(({ discount }) => discount?.reason)

  const addMinutes = async () => {
    controller.add({ type: 'addMinutes' })
    const method = state.paymentMethod ?? undefined
    const payload = { isChat, source: isChat ? 'chat_setup' : 'call_setup', listing, method }
    const outcome = await navigation.pushNamedRoute('preConversationFunds', { extra: { payload } })
    controller.add({ type: 'fundsStepEnded', outcome })
  }

  return (
    <Form id={formId} className={style.terms} onSubmit={onSubmit}>
      <div className={style.advisor}>
        <AdvisorSummaryHeader listing={listing} />
      </div>
      <MinutesPanel
        {...state}
        onChange={() => whenOnline(addMinutes)}
        onRetry={() => controller.add({ type: 'refresh' })}
      />
      {banner && <PromoStrip message={banner} />}
      {fees.charges.length > 0 && <TotalChargedView fees={fees} total={0} showTotal={false} />}
      {!banner && discounted.length > 0 && <DiscountedFeeList fees={discounted} />}
      {state.paymentMethod ? (
        <SelectedPaymentMethodRow
          method={state.paymentMethod}
          source="conversation confirmation"
          includeWallet={isChat && !state.isPostPay}
          onChosen={(method) => controller.add({ type: 'paymentMethodChosen', method })}
        />
      ) : (
        <section>
          <PaymentMethodStepView
            isChat={isChat}
            onReady={(method) => controller.add(method ? { type: 'paymentMethodChosen', method } : { type: 'refresh' })}
          />
        </section>
      )}
      {!isChat && (
        <PhoneEntryField
          entry={phone}
          help="Will be connected to the profile info"
          onChange={(value) => controller.add({ type: 'phoneChanged', value })}
        />
      )}
      {feesError && <FeeWarningLine>{feesError}</FeeWarningLine>}
    </Form>
  )
}
