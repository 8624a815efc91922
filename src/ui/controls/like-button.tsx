import heart from '@material-symbols/svg-400/rounded/favorite.svg?raw'
import given from '@material-symbols/svg-400/rounded/favorite-fill.svg?raw'
import { HapticTapArea } from '#ui/touch/haptic-tap-area.tsx'
import { Icon } from './icon.tsx'
import style from './like-button.module.css'

interface Props {
  isLiked: boolean
  onToggle(isLiked: boolean): void
}

/** The heart of an advisor. It shows what is stored, not what was tapped. */
export const LikeButton = ({ isLiked, onToggle }: Props) => (
  <HapticTapArea
    className={style.heart}
    aria-label="Like Button"
    aria-pressed={isLiked}
    onClick={() => onToggle(!isLiked)}
  >
    <Icon svg={isLiked ? given : heart} />
  </HapticTapArea>
)
