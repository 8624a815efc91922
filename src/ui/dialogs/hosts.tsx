import { useCallback, useSyncExternalStore } from 'react'
import type { Page, PageStack } from '#core/navigation/index.ts'
import { useAfterFirstPaint } from '#ui/after-first-paint.ts'
import { type DialogOwner, DialogStack, wholeApp } from './dialog-stack.ts'

const loadHost = () => import('./dialog-host.tsx')

const uses = ['pointerdown', 'keydown', 'input'] as const
let isInUse = false
const onUse = (tell: () => void) => {
  const note = () => {
    isInUse = true
    tell()
  }
  for (const use of uses) document.addEventListener(use, note, { capture: true, once: true })
  return () => {
    for (const use of uses) document.removeEventListener(use, note, true)
  }
}

function useHost(owner: DialogOwner) {
  const stack = DialogStack.of(owner)
  const hasDialogs = useSyncExternalStore(stack.listen, () => stack.dialogs.length > 0)
  // Whoever sets something in motion may have to hear of its failure, by then without a network.
  const mayFail = useSyncExternalStore(onUse, () => isInUse)
  return useAfterFirstPaint(loadHost, hasDialogs || mayFail)
}

/** The dialogs and sheets of a page. Stands in every page, after its screen. */
export function PageDialogs({ page }: { page: Page }) {
  const host = useHost(page)
  const onBack = useCallback((handler: () => boolean) => page.onBack(handler), [page])
  return host && <host.DialogHost owner={page} onBack={onBack} />
}

/** Those of the whole app. Stands once, after the pages, in the element that they are to cover. */
export function AppDialogs({ stack }: { stack: PageStack }) {
  const host = useHost(wholeApp)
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
