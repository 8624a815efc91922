import warning from '@material-symbols/svg-400/rounded/warning-fill.svg?raw'
import { useNavigation } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { MessagePage } from '#ui/layout/message-page.tsx'
import { transactionsFootnote } from './transactions-footnote.ts'

/** A chat that couldn't go on. What it cost, if anything, stands in the history. */
export default function ChatErrorScreen() {
  const navigation = useNavigation()
  return (
    <main>
      <MessagePage
        icon={warning}
        tone="orange"
        title="Something Went Wrong"
        text="Please try again later or contact another advisor"
        footnote={transactionsFootnote}
      >
        <Button isWide onClick={() => navigation.navigateToRoute('transaction')}>
          Go To Transaction Details
        </Button>
      </MessagePage>
    </main>
  )
}
