import funds from '@material-symbols/svg-400/rounded/account_balance_wallet.svg?raw'
import closeIcon from '@material-symbols/svg-400/rounded/close.svg?raw'
import away from '@material-symbols/svg-400/rounded/schedule.svg?raw'
import offline from '@material-symbols/svg-400/rounded/wifi_off.svg?raw'
import { Button } from '#ui/controls/button.tsx'
import { openFullScreenDialog, wholeApp } from '#ui/dialogs/index.ts'
import { MessagePage } from '#ui/layout/message-page.tsx'
import { useNetworkNotices } from '#ui/notices/index.ts'
import { transactionsFootnote } from './transactions-footnote.ts'

const views = {
  insufficientBalance: {
    icon: funds,
    tone: 'grey',
    title: 'Your Chat Session Ended Due to Insufficient Balance',
    text: 'Please add funds and try again later',
  },
  connectionProblems: {
    icon: offline,
    tone: 'red',
    title: 'Your Chat Session Ended Due to Connection Problems',
    text: 'Please make sure your device has an active Internet connection',
  },
  unseen: {
    icon: away,
    tone: 'grey',
    title: 'Your Chat Session Ended Due to Your Inactivity',
    text: 'You were in another app for too long. You weren’t billed for this chat',
  },
} as const

interface Props {
  why: keyof typeof views
  close(wantsToRate: boolean): void
}

function SessionEndedView({ why, close }: Props) {
  // Home's own would cover the button.
  useNetworkNotices({ isOnTop: true, isQuietAtFirst: true })
  return (
    <MessagePage {...views[why]} footnote={transactionsFootnote}>
      {why === 'insufficientBalance' && (
        <Button isWide onClick={() => close(true)}>
          Send Feedback
        </Button>
      )}
      <Button kind="text" icon={closeIcon} onClick={() => close(false)}>
        Close
      </Button>
    </MessagePage>
  )
}

/** Tells over home why a chat has ended that the customer didn't end. Answers whether they want to rate it. */
export const showSessionEnded = (why: keyof typeof views) =>
  openFullScreenDialog<boolean>(wholeApp, (close) => <SessionEndedView why={why} close={close} />, {
    isBlocking: true,
    label: views[why].title,
  })
