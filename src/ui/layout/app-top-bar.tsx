import arrowBack from '@material-symbols/svg-400/rounded/arrow_back.svg?raw'
import type { ReactNode } from 'react'
import { IconButton } from '#ui/controls/icon-button.tsx'
import style from './app-top-bar.module.css'

interface Props {
  /** A text, or a view such as a search field. */
  title: ReactNode
  /** Without it there is no back button. */
  onBack?(): void
  /** An SVG file's text, see `Icon`. */
  backIcon?: string
  backLabel?: string
  /** Stands in the place of the back button. */
  start?: ReactNode
  actions?: ReactNode
  /** In the middle of the bar instead of at the start. */
  isCentered?: boolean
  hasLine?: boolean
  /** A colour of the theme. */
  background?: string
}

/** The top of a page, below the phone's own status bar. */
export function AppTopBar({
  title,
  onBack,
  backIcon = arrowBack,
  backLabel = 'Back Button',
  start,
  actions,
  isCentered,
  hasLine = true,
  background,
}: Props) {
  return (
    <header className={style.bar} data-centered={isCentered} data-line={hasLine} style={{ background }}>
      <div className={style.start}>
        {start}
        {onBack && <IconButton icon={backIcon} label={backLabel} onClick={onBack} />}
      </div>
      {typeof title === 'string' ? <h1 className={style.title}>{title}</h1> : <div className={style.view}>{title}</div>}
      <div className={style.end}>{actions}</div>
    </header>
  )
}
