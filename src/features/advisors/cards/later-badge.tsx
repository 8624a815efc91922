import clock from '@material-symbols/svg-400/rounded/schedule.svg?raw'
import { Icon } from '#ui/controls/icon.tsx'
import style from './later-badge.module.css'

/** Sticks out over the corner of a button that arranges something for later. */
export const LaterBadge = () => (
  <span className={style.badge}>
    <Icon svg={clock} size={16} />
  </span>
)
