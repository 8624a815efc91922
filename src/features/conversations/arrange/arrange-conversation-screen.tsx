import type { ReactNode } from 'react'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage } from '#core/navigation/index.ts'
import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'
import type { Listing } from '#data/models/listing.ts'
import type { PaymentMethod } from '#data/models/payment-methods.ts'
import { AdvisorSummaryHeader } from '#features/advisors/index.ts'
import { showErrorDialog } from '#ui/dialogs/index.ts'
import { FailedResultsView } from '#ui/layout/empty-results-view.tsx'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { useReconnection, useWhenOnline } from '#ui/notices/index.ts'
import { useKeyboardHiddenChange } from '#ui/touch/keyboard.ts'
import { registerConversations } from '../register.ts'
import { type ArrangeConversationController, arrangeConversationController } from './arrange-conversation-controller.ts'
import { ArrangedView } from './arranged-view.tsx'
import { ArrangingView } from './arranging-view.tsx'
import { NoPhoneNumberView } from './no-phone-number-view.tsx'

services.load(registerConversations)

export interface ContentProps {
  readonly controller: ArrangeConversationController
  readonly listing: Listing
  readonly kind: ConversationType
  /** Pays when the customer adds minutes, unless they choose another method. */
  readonly method?: PaymentMethod
  /** With whom the conversation will be. */
  readonly header: ReactNode
  readonly whenOnline: ReturnType<typeof useWhenOnline>
}

const contents = { noPhoneNumber: NoPhoneNumberView, arranging: ArrangingView, arranged: ArrangedView }

export default function ArrangeConversationScreen() {
  const navigation = useNavigation()
  const page = usePage('arrangeConversation')
  const { type: kind, listing, wallet: method } = page.extra
  const controller = useController(arrangeConversationController, page.extra)
  const { content, isLoading, hasFailed } = useScreenState(controller)
  const whenOnline = useWhenOnline()

  const askForSms = async () => {
    const extra = { phone: controller.state.phone.onFile! }
    const isEnabled = await navigation.pushNamedRoute('smsNotification', { extra })
    if (isEnabled !== undefined) controller.add({ type: 'smsAnswered', isEnabled })
  }
  useReactions(controller, ({ next, refusal }) => {
    next?.take((next) => {
      if (next === 'smsNotification') void askForSms()
      else navigation.navigateToRoute('arrangeConversationList')
    })
    refusal?.take(async (message) => {
      await showErrorDialog(page, message)
      page.pop()
    })
  })
  const retry = () => controller.add({ type: content === 'initial' ? 'load' : 'refreshQuote' })
  useReconnection(() => hasFailed && retry())
  useKeyboardHiddenChange((isHidden) => controller.add({ type: 'keyboardChanged', isHidden }))

  const Content = content !== 'initial' && contents[content]
  return (
    <TopBarPage title={kind === 'chat' ? 'Arrange Chat' : 'Arrange Call'}>
      <LoadingOverlay isLoading={isLoading}>
        {hasFailed && !Content && <FailedResultsView onRetry={retry} />}
        {Content && (
          <Content
            {...{ controller, listing, kind, method, whenOnline }}
            header={<AdvisorSummaryHeader listing={listing} />}
          />
        )}
      </LoadingOverlay>
    </TopBarPage>
  )
}
