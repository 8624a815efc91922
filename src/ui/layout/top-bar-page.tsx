import type { ComponentProps, ReactNode } from 'react'
import { AppTopBar } from './app-top-bar.tsx'
import style from './top-bar-page.module.css'

interface Props extends ComponentProps<typeof AppTopBar> {
  /** The first view takes all the room that others below it leave. */
  children: ReactNode
}

/** A whole page: its top bar, and what it shows. */
export const TopBarPage = ({ children, ...bar }: Props) => (
  <main className={style.page}>
    <AppTopBar {...bar} />
    {children}
  </main>
)
