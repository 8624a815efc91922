import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { phone } from '#core/platform/index.ts'

/**
 * The whole seconds that are left until `end`, besides the one that runs. `onEnd` is called once. Time that the phone has
 * slept counts: what ended meanwhile ends as soon as the app is back. Without `end` it stands still.
 */
export function useCountdown(end: number | undefined, onEnd: () => void): number {
  const [seconds, setSeconds] = useState(() => secondsUntil(end))
  const ended = useRef<number>(undefined)
  const finish = useEffectEvent(onEnd)

  useEffect(() => {
    if (end === undefined) return
    let timer: ReturnType<typeof setTimeout>
    const tick = () => {
      clearTimeout(timer)
      if (ended.current === end) return
      setSeconds(secondsUntil(end))
      const left = end - Date.now()
      if (left > 0) {
        timer = setTimeout(tick, left % 1000 || 1000)
        return
      }
      ended.current = end
      finish()
    }
    tick()
    const release = phone.lifeCycle.listen((state) => state === 'resumed' && tick())
    return () => {
      clearTimeout(timer)
      release()
    }
  }, [end])

  return seconds
}

const secondsUntil = (end = 0) => Math.max(0, Math.ceil((end - Date.now()) / 1000) - 1)
