import { type RefObject, useLayoutEffect } from 'react'

const appName = document.title

/**
 * Names the page on top by its heading, which may come late or change: screen readers say the name when the page gets the
 * focus, and the browser shows it on its tab and in its history, unless it is private.
 */
export function usePageTitle(frame: RefObject<HTMLElement | null>, isTop: boolean, isPrivate = false) {
  useLayoutEffect(() => {
    if (!isTop) return
    const page = frame.current!
    const tell = () => {
      const heading = page.querySelector('h1')
      const name = heading?.textContent.trim() || heading?.querySelector('img')?.alt || appName
      page.ariaLabel = name
      const title = isPrivate || name === appName ? appName : `${name} – ${appName}`
      if (document.title !== title) document.title = title
    }
    tell()
    const observer = new MutationObserver(tell)
    observer.observe(page, { subtree: true, childList: true, characterData: true })
    return () => observer.disconnect()
  }, [frame, isTop, isPrivate])
}
