import picture from '#assets/pictures/connecting.svg'
import style from './call-animation.module.css'

/** Turns while a chat or a call is being connected. */
export const CallAnimation = () => <img className={style.picture} src={picture} alt="Connecting" />
