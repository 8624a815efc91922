import { type ComponentProps, useRef, useState } from 'react'
import { Button } from '#ui/controls/button.tsx'
import { useCountdown } from './use-countdown.ts'

interface Props extends Pick<ComponentProps<typeof Button>, 'kind' | 'isWide'> {
  label: string
  /** What it counts down from. It is up one second after the button has shown 0. */
  seconds: number
  /** Called once: by a tap, or when the time is up. */
  onDone(isTimeUp: boolean): void
}

/** Does by itself what a tap does, after some seconds. Give it another `key` to start it again. */
export function CountdownButton({ label, seconds, onDone, kind = 'filled', isWide }: Props) {
  const [end, setEnd] = useState<number | undefined>(() => Date.now() + (seconds + 1) * 1000)
  const isDone = useRef(false)
  const finish = (isTimeUp: boolean) => {
    if (isDone.current) return
    isDone.current = true
    setEnd(undefined)
    onDone(isTimeUp)
  }
  const left = useCountdown(end, () => finish(true))
  return (
    <Button kind={kind} isWide={isWide} onClick={() => finish(false)}>
      {kind === 'filled' ? `${label} ${left}` : `${label} (${left})`}
    </Button>
  )
}
