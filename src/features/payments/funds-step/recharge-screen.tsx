import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useBackHandler, useController, useNavigation, usePage } from '#core/navigation/index.ts'
import { secondsUntil } from '#core/timing/countdown.ts'
import { clock } from '#core/timing/index.ts'
import { appConfig } from '#data/configuration.ts'
import type { MidChatFundsResult } from '#data/funds-pages.ts'
import type { SessionReason } from '#data/models/chat-session.ts'
import { Button } from '#ui/controls/button.tsx'
import { CloseButton } from '#ui/controls/close-button.tsx'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { CountdownButton } from '#ui/motion/countdown-button.tsx'
import { localized } from '#ui/web/addresses.ts'
import { funds } from '../charging/funds.ts'
import { showFundsFailure } from '../charging/funds-failure.tsx'
import { paymentQuestions, tellOfDoubt } from '../charging/payment-questions.ts'
import { registerPayments } from '../register.ts'
import type { FundsStepEnd } from './funds-step-controller.ts'
import { ConfirmButton, FundsStepView } from './funds-step-view.tsx'
import { rechargeController } from './recharge.ts'
import style from './recharge-screen.module.css'

services.load(registerPayments)

/** Where a customer buys more time in the middle of a chat, before the countdown ends it. */
export default function RechargeScreen() {
  const navigation = useNavigation()
  const page = usePage('midChatFunds')
  const { extra } = page
  const tryAgain = async () => (await showFundsFailure(page, ['Back', 'Retry now'])) === 'Retry now'
  const ask = paymentQuestions(navigation, page, tryAgain)
  // Once the time is up this page closes, and the word about the payment stands above the next one.
  const lookAgain: typeof ask.lookAgain = async (balance) =>
    secondsUntil(extra.endsAt, services.get(clock)) > 0 && ask.lookAgain(balance)
  const controller = useController(rechargeController, extra, { ...ask, lookAgain })
  const step = { controller, isChat: true, source: 'mid_chat' }
  const endChat = (reason: SessionReason) => controller.add({ type: 'chatEnded', reason })
  useBackHandler(() => {
    endChat('consumerBackButtonClicked')
    return false
  })
  useReactions(controller, ({ ended }) => {
    ended?.take((end) => {
      const result = resultOf(end)
      // The countdown takes the word about it away with this page.
      const { inDoubt } = services.get(funds)
      if (end.type === 'chatEnded' && inDoubt?.source === step.source) void tellOfDoubt()
      // A card may be on its way in above this page, for which there is no time any more.
      if (result) navigation.popToRoute('midChatFunds')?.pop(result)
    })
  })
  const isCharging = useScreenState(services.get(funds))
  return (
    <TopBarPage
      title="Add More Time Now"
      onBack={null}
      actions={<CloseButton disabled={isCharging} onClick={() => void navigation.back()} />}
    >
      <FundsStepView
        {...step}
        buttons={
          <div className={style.buttons}>
            <EndChatButton endsAt={extra.endsAt} onEnd={endChat} />
            <ConfirmButton {...step} />
          </div>
        }
      >
        <Notice />
      </FundsStepView>
    </TopBarPage>
  )
}

/** Nothing while nobody knows whether the payment has arrived: the customer can look again, or end the chat. */
function resultOf(end: FundsStepEnd): MidChatFundsResult | null {
  const nothing = { switchedToPostPay: false, addedSeconds: 0, endReason: null }
  if (end.type === 'payLater') return { ...nothing, switchedToPostPay: true }
  if (end.type === 'chatEnded') return { ...nothing, endReason: end.reason }
  return end.type === 'paid' ? { ...nothing, addedSeconds: (end.payment.minutes ?? 0) * 60 } : null
}

/** Ends the chat by itself when the time is up, but never while a payment is on its way. */
function EndChatButton({ endsAt, onEnd }: { endsAt: number; onEnd(reason: SessionReason): void }) {
  const isCharging = useScreenState(services.get(funds))
  const seconds = secondsUntil(endsAt, services.get(clock))
  if (isCharging)
    return (
      <Button kind="outlined" disabled>
        End Chat ({seconds})
      </Button>
    )
  return (
    <CountdownButton
      kind="outlined"
      label="End Chat"
      seconds={seconds}
      onDone={(isTimeUp) => onEnd(isTimeUp ? 'consumerEndedRechargeTimeout' : 'consumerEndedDuringRecharge')}
    />
  )
}

function Notice() {
  const navigation = useNavigation()
  const title = 'User Agreement'
  const url = localized(services.get(appConfig).localizedLinks.userAgreement)
  return (
    <p className={style.notice}>
      Your billable time will not start until your chat session resumes.
      <br />
      By clicking the button below, you agree to Vixo's{' '}
      <InlineButton onClick={() => void navigation.pushNamedRoute('webViewParent', { extra: { title, url } })}>
        {title}
      </InlineButton>
    </p>
  )
}
