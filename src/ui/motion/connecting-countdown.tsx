import { useState } from 'react'
import logo from '#assets/logo/mark.svg'
import movingLogo from '#assets/logo/moving.svg'
import style from './connecting-countdown.module.css'
import { useCountdown } from './use-countdown.ts'

interface Props {
  /** How long the request may take, at least a minute. */
  seconds: number
  /** The first minute is over. */
  onCountdownEnd(): void
  /** The whole time is over. */
  onTimeout(): void
}

/** Shows how the first minute of a wait passes, then the living logo. */
export function ConnectingCountdown({ seconds, onCountdownEnd, onTimeout }: Props) {
  const [start] = useState(() => Date.now())
  const [isCounting, setCounting] = useState(true)
  const endFirstMinute = () => {
    setCounting(false)
    onCountdownEnd()
  }
  return isCounting ? (
    <CountdownRing end={start + 60_000} onEnd={endFirstMinute} />
  ) : (
    <TimeoutWaiter end={start + Math.max(seconds, 60) * 1000} onTimeout={onTimeout} />
  )
}

function CountdownRing({ end, onEnd }: { end: number; onEnd(): void }) {
  const left = useCountdown(end, onEnd)
  return (
    <div className={style.countdown} role="timer" aria-label={`Time left: ${left} seconds`}>
      <svg className={style.ring} aria-hidden>
        <circle cx="50%" cy="50%" r="48%" />
        <circle cx="50%" cy="50%" r="48%" pathLength="60" strokeDasharray={`${60 - left} 60`} />
      </svg>
      <p className={style.seconds}>
        {left}
        <small>S</small>
      </p>
      <p className={style.caption}>Time left</p>
    </div>
  )
}

function TimeoutWaiter({ end, onTimeout }: { end: number; onTimeout(): void }) {
  useCountdown(end, onTimeout)
  return (
    <picture>
      <source srcSet={logo} media="(prefers-reduced-motion: reduce)" />
      <img className={style.logo} src={movingLogo} alt="Still waiting" />
    </picture>
  )
}
