import { useEffect, useEffectEvent, useState } from 'react'
import { useIsInSight } from '#core/controller/index.ts'
import { phone } from '#core/platform/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { CountdownButton } from '#ui/motion/countdown-button.tsx'
import style from './begin-conversation-sheet.module.css'

interface Props {
  kind: 'Chat' | 'Call'
  onBegin(): void
  onCancel(): void
}

const seconds = 5
/** Until the countdown has shown its 0, and for a slow phone. */
const longestCountdown = (seconds + 3) * 1000

/** Begins a conversation that is paid for, unless the customer changes their mind, or looks away. */
export function BeginConversationSheet({ kind, onBegin, onCancel }: Props) {
  const isInSight = useIsInSight()
  const [openedAt] = useState(() => Date.now())
  const cancel = useEffectEvent(onCancel)
  useEffect(() => {
    if (!isInSight) cancel()
    return phone.lifeCycle.listen(() => cancel())
  }, [isInSight])
  // A phone may fall asleep before it says so. What it has slept through is no yes.
  const finish = (isTimeUp: boolean) => {
    if (isTimeUp && Date.now() - openedAt > longestCountdown) onCancel()
    else onBegin()
  }
  return (
    <div className={style.sheet}>
      <p className={style.text}>You will not be charged until your advisor connects.</p>
      <CountdownButton label={`Begin ${kind} in`} seconds={seconds} isWide onDone={finish} />
      <Button kind="text" onClick={onCancel}>
        Cancel {kind}
      </Button>
    </div>
  )
}
