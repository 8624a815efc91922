import type { ComponentProps, ReactNode } from 'react'
import { useNavigation } from '#core/navigation/index.ts'
import { AppTopBar } from './app-top-bar.tsx'
import style from './top-bar-page.module.css'

interface Props extends Omit<ComponentProps<typeof AppTopBar>, 'onBack'> {
  /** In place of the way back; null where the bar has no button for it. */
  onBack?: (() => void) | null
  /** The first view takes all the room that others below it leave. */
  children: ReactNode
}

/** A whole page: its top bar, and what it shows. */
export function TopBarPage({ children, onBack, ...bar }: Props) {
  const navigation = useNavigation()
  const back = () => void navigation.back()
  return (
    <main className={style.page}>
      <AppTopBar {...bar} onBack={onBack === undefined ? back : (onBack ?? undefined)} />
      {children}
    </main>
  )
}
