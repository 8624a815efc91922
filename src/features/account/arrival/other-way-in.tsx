import chevron from '@material-symbols/svg-400/rounded/chevron_right.svg?raw'
import { Icon } from '#ui/controls/icon.tsx'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import style from './other-way-in.module.css'

/** Leads from one way of signing in to another. */
export const OtherWayIn = ({ name, onClick }: { name: string; onClick(): void }) => (
  <p className={style.line}>
    Sign In with{' '}
    <InlineButton aria-label={name.toLowerCase()} onClick={onClick}>
      {name}
      <Icon svg={chevron} size={20} />
    </InlineButton>
  </p>
)
