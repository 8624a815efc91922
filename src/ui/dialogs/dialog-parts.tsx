import { Dialog } from '@base-ui/react/dialog'
import type { ReactNode } from 'react'
import style from './dialog-parts.module.css'

interface Props {
  children: ReactNode
}

/** Shows a dialog's title, and names the dialog to screen readers. */
export const DialogTitle = ({ children }: Props) => <Dialog.Title className={style.title}>{children}</Dialog.Title>

/** The text that screen readers read when the dialog opens. */
export const DialogText = ({ children }: Props) => (
  <Dialog.Description className={style.text}>{children}</Dialog.Description>
)

export const DialogActions = ({ children }: Props) => <div className={style.actions}>{children}</div>
