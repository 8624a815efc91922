import { useEffect } from 'react'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage } from '#core/navigation/index.ts'
import type { Listing } from '#data/models/listing.ts'
import type { PaymentMethod } from '#data/models/payment-methods.ts'
import { AdvisorSummaryHeader } from '#features/advisors/index.ts'
import { AwaitedResultsView } from '#ui/layout/empty-results-view.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { useReconnection } from '#ui/notices/index.ts'
import { registerConversations } from '../register.ts'
import { CallPhoneStepView } from './call-phone-step-view.tsx'
import { PaymentMethodStepView } from './payment-method-step-view.tsx'
import { type Plan, preConversationController } from './pre-conversation-controller.ts'
import style from './set-up.module.css'
import { tellWhenBack } from './tell-when-back.ts'

services.load(registerConversations)

const titles = {
  initial: '',
  failed: '',
  addPhoneNumber: 'Add phone number',
  paymentInformation: 'Payment Information',
}

interface Props {
  plan: Plan
  onDone?(): void
  onReady(listing: Listing, wallet?: PaymentMethod): void
}

/** Leads through what is still missing before a conversation; mostly nothing is. */
export function SetUpView({ plan, onDone, onReady }: Props) {
  const navigation = useNavigation()
  const page = usePage()
  const controller = useController(preConversationController, plan)
  useEffect(() => {
    if (onDone) tellWhenBack(navigation, page, onDone)
  }, [navigation, page, onDone])
  const { step, listing } = useScreenState(controller)
  useReactions(controller, ({ ready }) => ready?.take(({ listing, wallet }) => onReady(listing, wallet)))
  useReconnection(() => {
    if (controller.state.step === 'failed') controller.add({ type: 'load' })
  })
  const isChat = plan.kind === 'chat'
  return (
    <TopBarPage title={titles[step]}>
      {step === 'initial' || step === 'failed' ? (
        <AwaitedResultsView hasFailed={step === 'failed'} onRetry={() => controller.add({ type: 'load' })} />
      ) : (
        <div className={style.step}>
          <div className={style.advisor}>
            <AdvisorSummaryHeader listing={listing} />
          </div>
          {step === 'addPhoneNumber' ? (
            <CallPhoneStepView onAdded={() => controller.add({ type: 'checkPayment' })} />
          ) : (
            <div className={style.payment}>
              <PaymentMethodStepView
                isChat={isChat}
                onReady={(wallet) => controller.add({ type: 'checkPayment', wallet })}
              />
            </div>
          )}
        </div>
      )}
    </TopBarPage>
  )
}
