import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useBackHandler, useController, useNavigation, usePage } from '#core/navigation/index.ts'
import { AdvisorSummaryHeader } from '#features/advisors/index.ts'
import { deepLinkRouter } from '#features/links/index.ts'
import { showFundsFailure } from '#features/payments/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { openFullScreenDialog, showMessageDialog } from '#ui/dialogs/index.ts'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import { CallAnimation } from '#ui/motion/call-animation.tsx'
import { ConnectingCountdown } from '#ui/motion/connecting-countdown.tsx'
import { ReadingTips } from '#ui/motion/reading-tips.tsx'
import { BlockedRequestView } from '../outcome/blocked-request-view.tsx'
import { showSessionEnded } from '../outcome/session-ended-view.tsx'
import { registerChatServices } from '../register.ts'
import style from './chat-connect-screen.module.css'
import { chatInitiationController, type Outcome } from './chat-initiation-controller.ts'

services.load(registerChatServices)

/** The customer waits for the advisor to take the chat. */
export default function ChatConnectScreen() {
  const navigation = useNavigation()
  const page = usePage('chatConnect')
  const { listing } = page.extra
  const controller = useController(chatInitiationController, page.extra)
  const { waitDuration, isWaitExtended } = useScreenState(controller)

  /** They go on waiting while the customer talks, or reads that there is no chat. */
  const holdLinks = () => void navigation.top.result.then(services.get(deepLinkRouter).hold())

  const leaveFor = async (outcome: Outcome) => {
    if (outcome.type === 'accepted') {
      // Home lies below, so that "back" has a page to ask for, in a browser too.
      navigation.navigateToRoute('home')
      void navigation.pushNamedRoute('chatConversation', { extra: { live: outcome.live } })
      holdLinks()
    }
    if (outcome.type === 'cancelled') navigation.navigateToRoute('topics')
    if (outcome.type === 'notConnected') {
      const keyBoolIsCancelledChat = outcome.isCancelledChat
      navigation.replace(page, 'chatNotConnected', { extra: { listing, keyBoolIsCancelledChat } })
      holdLinks()
    }
    if (outcome.type === 'givenUp') {
      navigation.navigateToRoute('home')
      void showSessionEnded(outcome.why)
    }
    if (outcome.type === 'blocked') {
      const backToProfile = () => {
        navigation.navigateToRoute('home')
        void navigation.pushNamedRoute('advisorDetail', { extra: { keyListing: listing } })
      }
      await openFullScreenDialog(page, () => <BlockedRequestView onBack={backToProfile} />, { isBlocking: true })
    }
    if (outcome.type === 'fundsFailed') {
      await showFundsFailure(page)
      page.pop()
    }
  }
  useReactions(controller, ({ outcome }) => outcome?.take((content) => void leaveFor(content)))

  const askToCancel = async () => {
    const choice = await showMessageDialog(page, {
      title: 'Cancel Chat',
      message: 'Your Advisor is about to connect, are you sure you want to cancel?',
      secondText: 'Connect Now',
      confirmText: 'Cancel Chat',
    })
    // The first minute may have ended while the question stood there.
    if (choice === 'confirm') controller.add({ type: 'cancel', timedOut: controller.state.isWaitExtended })
  }
  useBackHandler(() => {
    void askToCancel()
    return false
  })

  return (
    <main className={style.page}>
      <ScrollingBody
        bottom={
          <Button kind="outlined" isWide onClick={() => void askToCancel()}>
            Cancel Chat
          </Button>
        }
      >
        <div className={style.content}>
          <AdvisorSummaryHeader listing={listing} />
          <h1 className={style.status} aria-live="polite">
            {isWaitExtended
              ? 'Hang on a little longer. Your advisor should be here momentarily.'
              : "We're connecting with your advisor.\nYour wait time is less than 1 min."}
          </h1>
          <div className={style.wait}>
            {waitDuration === null ? (
              <CallAnimation />
            ) : (
              <ConnectingCountdown
                seconds={waitDuration}
                onCountdownEnd={() => controller.add({ type: 'waitExtended' })}
                onTimeout={() => controller.add({ type: 'cancel', timedOut: true })}
              />
            )}
          </div>
          <p className={style.note}>
            <b>Note: </b>Moving to another app may end your chat.
          </p>
          <ReadingTips />
        </div>
      </ScrollingBody>
    </main>
  )
}
