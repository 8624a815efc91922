import { useScreenState } from '#core/controller/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import style from './arrange.module.css'
import type { ArrangeConversationController } from './arrange-conversation-controller.ts'

interface Props {
  controller: ArrangeConversationController
  onAddMinutes(): void
}

/** What the balance pays for, and the way to more. */
export function TalkTimeRow({ controller, onAddMinutes }: Props) {
  const { feesEnvelop, hasFailed, isLoading } = useScreenState(controller)
  // Who has just paid must not be led to pay again because the new minutes are missing.
  if (hasFailed)
    return (
      <RetryLine
        message="Your minutes couldn’t be checked."
        isRetrying={isLoading}
        onRetry={() => controller.add({ type: 'refreshQuote' })}
      />
    )
  return (
    <div className={style.talkTime}>
      <p>
        <strong>{feesEnvelop ? `${feesEnvelop.talkTime.current}m` : '-'}</strong> Talk Time
      </p>
      <Button kind="text" onClick={onAddMinutes}>
        Add Minutes
      </Button>
    </div>
  )
}
