import { useCallback } from 'react'
import type { Page, PageStack } from '#core/navigation/index.ts'
import { useAfterFirstPaint } from '#ui/after-first-paint.ts'
import { wholeApp } from './dialog-stack.ts'

const loadHost = () => import('./dialog-host.tsx')

/** The dialogs and sheets of a page. Stands in every page, after its screen. */
export function PageDialogs({ page }: { page: Page }) {
  const host = useAfterFirstPaint(loadHost)
  const onBack = useCallback((handler: () => boolean) => page.onBack(handler), [page])
  return host && <host.DialogHost owner={page} onBack={onBack} />
}

/** Those of the whole app. Stands once, after the pages, in the element that they are to cover. */
export function AppDialogs({ stack }: { stack: PageStack }) {
  const host = useAfterFirstPaint(loadHost)
  // Whichever page is on top, "back" asks the app's dialog.
  const onBack = useCallback(
    (handler: () => boolean) => {
      let release = stack.top.onBack(handler)
      const leave = stack.listen(() => {
        release()
        release = stack.top.onBack(handler)
      })
      return () => {
        release()
        leave()
      }
    },
    [stack],
  )
  return host && <host.DialogHost owner={wholeApp} onBack={onBack} />
}
