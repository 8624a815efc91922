import favorite from '@material-symbols/svg-400/rounded/favorite.svg?raw'
import favoriteFilled from '@material-symbols/svg-400/rounded/favorite-fill.svg?raw'
import { Icon } from '#ui/controls/icon.tsx'
import { HapticTapArea } from '#ui/touch/haptic-tap-area.tsx'
import style from './like-button.module.css'

interface Props {
  liked: boolean
  onToggle(liked: boolean): void
}

/** A heart to give and to take back. It shows what its screen knows, and changes only with that. */
export const LikeButton = ({ liked, onToggle }: Props) => (
  <HapticTapArea
    className={style.button}
    aria-label="Like Button"
    aria-pressed={liked}
    onClick={() => onToggle(!liked)}
  >
    <Icon key={String(liked)} svg={liked ? favoriteFilled : favorite} size={24} />
  </HapticTapArea>
)
