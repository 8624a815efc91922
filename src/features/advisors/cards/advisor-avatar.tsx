import play from '@material-symbols/svg-400/rounded/play_arrow-fill.svg?raw'
import type { CSSProperties } from 'react'
import person from '#assets/pictures/person.svg'
import type { AdvisorStatus } from '#data/models/advisor-status.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { Picture } from '#ui/layout/picture.tsx'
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
    <span className={style.picture}>
      <Picture
        src={pictureUrl}
        instead={<img src={person} alt="" width={diameter} height={diameter} draggable={false} />}
        width={diameter}
        height={diameter}
        loading="lazy"
        decoding="async"
        draggable={false}
      />
    </span>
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
