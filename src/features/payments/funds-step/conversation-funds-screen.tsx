import { useReactions } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage } from '#core/navigation/index.ts'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { closeAfterPayment } from '../charging/close-after-payment.ts'
import { showFundsFailure } from '../charging/funds-failure.tsx'
import { paymentQuestions } from '../charging/payment-questions.ts'
import { registerPayments } from '../register.ts'
import { conversationFundsController } from './conversation-funds.ts'
import { ConfirmButton, FundsStepView } from './funds-step-view.tsx'

services.load(registerPayments)

/** Where a customer pays for a conversation that is about to begin, or decides to pay afterwards. */
export default function ConversationFundsScreen() {
  const navigation = useNavigation()
  const page = usePage('preConversationFunds')
  const { payload } = page.extra
  const tryAgain = async () => {
    const choice = await showFundsFailure(page, ['Later', 'Retry now'])
    if (choice === 'Later') page.pop()
    return choice === 'Retry now'
  }
  const controller = useController(conversationFundsController, payload, paymentQuestions(navigation, page, tryAgain))
  useReactions(controller, ({ ended }) => {
    ended?.take((end) => {
      if (end.type === 'payLater') page.pop(end)
      else if (end.type !== 'chatEnded') void closeAfterPayment(navigation, page, end, !!payload.offer)
    })
  })
  const step = { controller, isChat: payload.isChat, source: 'conversation confirmation' }
  return (
    <TopBarPage title="Add funds">
      <FundsStepView {...step} buttons={<ConfirmButton {...step} isWide />} />
    </TopBarPage>
  )
}
