import type { ReactNode } from 'react'
import { FailureGuard, NavigationContext, type PageStack, PageStackView } from '#core/navigation/index.ts'
import { AppDialogs, PageDialogs } from '#ui/dialogs/index.ts'
import { SnackBarHost, useReconnection } from '#ui/notices/index.ts'
import { MainShell } from '../shell/main-shell.tsx'
import { AppFailure, Failure, Waiting } from './failure.tsx'
import { NextScreens } from './next-screens.ts'
import style from './root-view.module.css'

interface Props {
  navigation: PageStack
  /** Views that stand above all pages. They can navigate. */
  children?: ReactNode
}

/** The whole app: a phone on a phone, and a column as wide as one on a wide window. */
export function RootView({ navigation, children }: Props) {
  // Browsers never ask again for a drawing of the app's own that a bad line has lost.
  useReconnection(() => {
    for (const picture of document.images) if (picture.complete && !picture.naturalWidth) picture.src += ''
  })
  return (
    <div className={style.app}>
      <NavigationContext value={navigation}>
        <FailureGuard Failure={AppFailure}>
          <PageStackView Bar={MainShell} Failure={Failure} Waiting={Waiting} Overlay={PageDialogs} />
          <NextScreens />
          {children}
          <AppDialogs stack={navigation} />
          <SnackBarHost />
        </FailureGuard>
      </NavigationContext>
    </div>
  )
}
