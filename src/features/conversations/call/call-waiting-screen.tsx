import { useEffect } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, usePage } from '#core/navigation/index.ts'
import { phone } from '#core/platform/index.ts'
import { AdvisorSummaryHeader } from '#features/advisors/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import { CallAnimation } from '#ui/motion/call-animation.tsx'
import { ReadingTips } from '#ui/motion/reading-tips.tsx'
import { registerConversations } from '../register.ts'
import style from './call.module.css'
import { popularQuestionController } from './popular-question-controller.ts'

services.load(registerConversations)

/** While the marketplace rings. When the customer is back from the phone call, the page has served its turn. */
export default function CallWaitingScreen() {
  const page = usePage('call')
  const listing = useScreenState(useController(popularQuestionController, page.extra.listing))
  useEffect(() => phone.lifeCycle.listen((state) => state === 'resumed' && page.pop()), [page])
  return (
    <main className={style.page}>
      <ScrollingBody
        bottom={
          <Button isWide onClick={() => page.pop()}>
            Close
          </Button>
        }
      >
        <div className={style.waiting}>
          <AdvisorSummaryHeader listing={listing} />
          <h1 className={style.title}>Please wait for the advisor to join the call.</h1>
          <CallAnimation />
          <p className={style.text}>
            <strong>Note: </strong>Moving to another app may end your chat.
          </p>
          {listing.bestMatchQuestion && (
            <div className={style.question}>
              <p>Remember to ask your question:</p>
              <p>{listing.bestMatchQuestion}</p>
            </div>
          )}
          <ReadingTips />
        </div>
      </ScrollingBody>
    </main>
  )
}
