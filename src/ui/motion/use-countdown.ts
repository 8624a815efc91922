import { useEffect, useEffectEvent, useState } from 'react'
import { systemClock } from '#core/controller/index.ts'
import { phone } from '#core/platform/index.ts'
import { Countdown, secondsUntil } from '#core/timing/countdown.ts'

/**
 * The whole seconds that are left until `end`, besides the one that runs. `onEnd` is called once. Without `end` it stands
 * still. For what a screen waits for by itself; what is paid for is counted by a controller.
 */
export function useCountdown(end: number | undefined, onEnd: () => void): number {
  const [seconds, setSeconds] = useState(() => secondsUntil(end ?? 0, systemClock))
  const finish = useEffectEvent(onEnd)
  useEffect(() => {
    if (end === undefined) return
    const surroundings = { clock: systemClock, lifeCycle: phone.lifeCycle }
    const countdown = new Countdown(end, { second: setSeconds, end: () => finish() }, surroundings)
    return () => countdown.close()
  }, [end])
  return seconds
}
