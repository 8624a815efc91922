import { useRef } from 'react'
import { useReactions } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useNavigation, usePage } from '#core/navigation/index.ts'
import { within } from '#core/timing/index.ts'
import { deepLinkRouter } from '#features/links/index.ts'
import { funds } from '#features/payments/index.ts'
import { openDialog } from '#ui/dialogs/index.ts'
import { showAppSnackBar } from '#ui/notices/index.ts'
import type { LiveChat } from '../live-chat.ts'
import { showSessionEnded } from '../outcome/session-ended-view.tsx'
import type { ChatSessionController } from './chat-session-controller.ts'
import type { Destination } from './farewell.ts'
import { InactivityDialog } from './inactivity-dialog.tsx'

/** What a live chat opens: the question whether somebody is there, the funds sheet, and what comes after the end. */
export function useChatScreenNavigation(controller: ChatSessionController, { parts }: LiveChat) {
  const navigation = useNavigation()
  const page = usePage()
  const question = useRef<{ until: number; close(): void }>(undefined)
  const fundsSheet = useRef<{ isClosed: Promise<unknown> }>(undefined)
  /** Time was bought with the last funds sheet, perhaps just as the advisor ended the chat. */
  const hasPaid = useRef(false)

  const ask = (until: number) => {
    // By this device's own clock, which the countdown reads.
    const end = Date.now() + until - parts.clock.now()
    const leave = () => controller.add({ type: 'endSession', reason: 'consumerEnded' })
    const goOn = () => controller.add({ type: 'continueAfterInactivity' })
    void openDialog<void>(
      page,
      (close) => {
        question.current = { until, close }
        return <InactivityDialog until={end} onEnd={leave} onContinue={goOn} />
      },
      { isBlocking: true },
    )
  }

  const addFunds = async (endsAt: number) => {
    const { listing, paymentMethod } = parts.payload
    const result = navigation.pushNamedRoute('midChatFunds', { extra: { listing, method: paymentMethod, endsAt } })
    fundsSheet.current = { isClosed: result }
    const outcome = await result
    hasPaid.current = !!outcome?.addedSeconds
    controller.add({ type: 'fundsReturned', result: outcome })
    fundsSheet.current = undefined
  }

  const leaveFor = async (destination: Destination) => {
    // The advisor has ended the chat meanwhile. A sheet that is just charging stays until it knows what came of it.
    while (fundsSheet.current) {
      navigation.popToRoute('midChatFunds')
      await navigation.back()
      await within(1_000, Promise.resolve(fundsSheet.current?.isClosed))
    }
    if ('asksForPush' in destination && destination.asksForPush) await navigation.pushNamedRoute('pushNotifications')
    if (destination.type === 'error') navigation.navigateToRoute('error')
    if (destination.type === 'transactions') navigation.navigateToRoute('transaction')
    if (destination.type === 'home') {
      navigation.navigateToRoute('home')
      void showSessionEnded(destination.why)
    }
    if (destination.type === 'feedback') {
      const { args, isUnpaid } = destination
      // A link that was tapped during the chat waits until the customer has said what they think of it.
      const release = services.get(deepLinkRouter).hold()
      navigation.navigateToRoute('home')
      // Whoever has paid, though nobody knows yet whether it has arrived, isn't asked to add funds.
      const lacksFunds = isUnpaid && !hasPaid.current && !services.get(funds).inDoubt
      const isToBeRated = !lacksFunds || (await showSessionEnded('insufficientBalance'))
      if (isToBeRated) await navigation.pushNamedRoute('feedbackAndReview', { extra: args })
      release()
    }
  }

  useReactions(controller, ({ navigateToMidChatFund, idleUntil, destination, showRemainingMinuteBanner }) => {
    navigateToMidChatFund?.take((endsAt) => void addFunds(endsAt))
    if (question.current && question.current.until !== idleUntil) {
      question.current.close()
      question.current = undefined
    }
    if (idleUntil !== null && !question.current) ask(idleUntil)
    destination?.take((where) => void leaveFor(where))
    showRemainingMinuteBanner?.take(() => showAppSnackBar('You only have 1 minute remaining', { isOnTop: true }))
  })
}
