import ticket from '@material-symbols/svg-400/rounded/confirmation_number.svg?raw'
import { Icon } from '#ui/controls/icon.tsx'
import style from './promo-strip.module.css'

interface Props {
  message: string
  /** A label to tap at the end. */
  actionText?: string
  onTap?(): void
  /** The address of a picture; a ticket without one. */
  image?: string
  /** A colour of the theme. */
  color?: string
}

/** A line of good news across the page. */
export const PromoStrip = ({ message, actionText, onTap, image, color }: Props) => (
  <div className={style.strip} style={{ background: color }}>
    {image ? <img src={image} alt="" width={20} height={20} /> : <Icon svg={ticket} size={20} />}
    <p className={style.message}>{message}</p>
    {actionText && (
      <button type="button" className={style.action} onClick={onTap}>
        {actionText}
      </button>
    )}
  </div>
)
