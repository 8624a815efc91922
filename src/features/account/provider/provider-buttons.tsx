import apple from '@tabler/icons/filled/brand-apple.svg?raw'
import google from '#assets/icons/google.svg'
import { Icon } from '#ui/controls/icon.tsx'
import type { Provider } from '../arrival/auth-repository.ts'
import style from './provider-buttons.module.css'

interface Props {
  /** Stands between the buttons and the form below them. */
  caption: string
  onChoose(provider: Provider): void
}

/** The ways in with an account that the customer has elsewhere. */
export const ProviderButtons = ({ caption, onChoose }: Props) => (
  <div className={style.providers}>
    <button type="button" aria-label="continue with google" className={style.button} onClick={() => onChoose('Google')}>
      <img src={google} alt="" />
      Continue with Google
    </button>
    <button type="button" aria-label="continue with apple" className={style.button} onClick={() => onChoose('Apple')}>
      <Icon svg={apple} size={30} />
      Continue with Apple
    </button>
    <p className={style.caption}>{caption}</p>
  </div>
)
