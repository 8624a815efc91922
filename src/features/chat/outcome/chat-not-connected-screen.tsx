import { services } from '#core/locator/service-locator.ts'
import { useNavigation, usePage } from '#core/navigation/index.ts'
import { AdvisorSummaryHeader, registerAdvisorsServices } from '#features/advisors/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import { Bubble } from '../talk/chat-message-bubble.tsx'
import style from './chat-not-connected-screen.module.css'

services.load(registerAdvisorsServices)

/** The advisor didn't take the chat. Nothing was paid, and others are there. */
export default function ChatNotConnectedScreen() {
  const navigation = useNavigation()
  const { listing, keyBoolIsCancelledChat } = usePage('chatNotConnected').extra
  const others = keyBoolIsCancelledChat ? 'Explore More Advisors' : 'Browse Other Advisors'
  return (
    <main className={style.page}>
      <ScrollingBody
        bottom={
          <>
            <Button isWide onClick={() => navigation.navigateToRoute('topics')}>
              {others}
            </Button>
            <Button kind="text" onClick={() => navigation.navigateToRoute('account')}>
              My Account
            </Button>
          </>
        }
      >
        <div className={style.content}>
          <AdvisorSummaryHeader listing={listing} />
          <Bubble isAlone>{`We're sorry, ${listing.advisor?.name ?? ''} can't take your request at this time.`}</Bubble>
          <p className={style.comfort}>
            But you weren’t billed - and the good news is we have hundreds of other great advisors to choose from.
          </p>
        </div>
      </ScrollingBody>
    </main>
  )
}
