import play from '@material-symbols/svg-400/rounded/play_arrow-fill.svg?raw'
import { type CSSProperties, useState } from 'react'
import person from '#assets/pictures/person.svg'
import type { AdvisorStatus } from '#data/models/advisor-status.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { useReconnection } from '#ui/notices/index.ts'
import { HapticTapArea } from '#ui/touch/haptic-tap-area.tsx'
import style from './advisor-avatar.module.css'
import { StatusDot } from './status-dot.tsx'

interface Props {
  pictureUrl: string | null
  diameter: number
  /** Shown as a dot. */
  status?: AdvisorStatus | null
  /** There is a video to watch. */
  onPlay?(): void
}

/** An advisor's round picture. */
export const AdvisorAvatar = ({ pictureUrl, diameter, status, onPlay }: Props) => (
  <span className={style.avatar} style={{ '--diameter': `${diameter}px` } as CSSProperties}>
    <Picture key={pictureUrl} url={pictureUrl} diameter={diameter} />
    {status && (
      <span className={style.status}>
        <StatusDot status={status} size={12} />
      </span>
    )}
    {onPlay && (
      <HapticTapArea className={style.play} aria-label="Play introduction video" onClick={onPlay}>
        <Icon svg={play} size={20} />
      </HapticTapArea>
    )}
  </span>
)

/** A picture that was missed without a network is there with the next one. */
function OnReconnection({ act }: { act(): void }) {
  useReconnection(act)
  return null
}

function Picture({ url, diameter }: { url: string | null; diameter: number }) {
  const [isBroken, setBroken] = useState(false)
  return (
    <span className={style.picture}>
      <img
        src={url && !isBroken ? url : person}
        alt=""
        width={diameter}
        height={diameter}
        loading="lazy"
        decoding="async"
        draggable={false}
        onError={() => setBroken(true)}
      />
      {isBroken && <OnReconnection act={() => setBroken(false)} />}
    </span>
  )
}
