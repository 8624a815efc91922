import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { ProgressRing } from '#ui/controls/progress-ring.tsx'
import { hasScreenKeyboard } from '#ui/touch/keyboard.ts'
import style from './loading-overlay.module.css'

interface Props {
  isLoading: boolean
  children?: ReactNode
}

/** Covers its content while something loads. Until then no finger, key or screen reader gets at it. */
export function LoadingOverlay({ isLoading, children }: Props) {
  const content = useRef<HTMLDivElement>(null)

  useLayoutEffect(() => {
    const element = content.current!
    if (!isLoading) return
    const focused = element.contains(document.activeElement) ? document.activeElement : null
    element.inert = true
    return () => {
      element.inert = false
      // What was inert has lost the focus. It comes back, unless that would bring up the keyboard.
      if (
        document.activeElement === document.body &&
        focused instanceof HTMLElement &&
        !(hasScreenKeyboard() && focused.matches('input, textarea'))
      )
        focused.focus({ preventScroll: true })
    }
  }, [isLoading])

  return (
    <div className={style.frame}>
      <div ref={content} className={style.content}>
        {children}
      </div>
      {isLoading && (
        <div className={style.veil}>
          <ProgressRing />
        </div>
      )}
    </div>
  )
}
