import { useEffect, useEffectEvent } from 'react'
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

/** Begins a conversation that is paid for, unless the customer changes their mind, or looks away. */
export function BeginConversationSheet({ kind, onBegin, onCancel }: Props) {
  const isInSight = useIsInSight()
  const cancel = useEffectEvent(onCancel)
  useEffect(() => {
    if (!isInSight) cancel()
    return phone.lifeCycle.listen(() => cancel())
  }, [isInSight])
  return (
    <div className={style.sheet}>
      <p className={style.text}>You will not be charged until your advisor connects.</p>
      <CountdownButton label={`Begin ${kind} in`} seconds={5} isWide onDone={onBegin} />
      <Button kind="text" onClick={onCancel}>
        Cancel {kind}
      </Button>
    </div>
  )
}
