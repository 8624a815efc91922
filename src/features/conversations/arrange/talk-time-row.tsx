import { useScreenState } from '#core/controller/index.ts'
import { Button } from '#ui/controls/button.tsx'
import style from './arrange.module.css'
import type { ArrangeConversationController } from './arrange-conversation-controller.ts'

interface Props {
  controller: ArrangeConversationController
  onAddMinutes(): void
}

/** What the balance pays for, and the way to more. */
export function TalkTimeRow({ controller, onAddMinutes }: Props) {
  const minutes = useScreenState(controller, ({ feesEnvelop }) => feesEnvelop?.talkTime.current)
  return (
    <div className={style.talkTime}>
      <p>
        <strong>{minutes === undefined ? '-' : `${minutes}m`}</strong> Talk Time
      </p>
      <Button kind="text" onClick={onAddMinutes}>
        Add Minutes
      </Button>
    </div>
  )
}
