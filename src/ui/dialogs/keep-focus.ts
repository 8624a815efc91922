import type { Release } from '#core/controller/index.ts'
import { afterPaint } from '#core/timing/index.ts'

const topPage = '[role="group"][aria-hidden="false"]'
const controls = 'a, button, input, select, textarea, summary'

/**
 * Where a control goes that has the focus, such as the row that it deletes or the form that it sends, the focus comes to
 * what stands in that place: else screen readers fall silent, and lose it. It never comes to another control, which the
 * next press would hit.
 */
export function keepFocus(app: HTMLElement): Release {
  let last: HTMLElement | undefined
  const note = ({ target }: FocusEvent) => {
    last = target as HTMLElement
  }
  const observer = new MutationObserver((changes) => {
    if (!last || document.activeElement !== document.body) return
    const lost = last
    const change = changes.findLast(({ removedNodes }) => [...removedNodes].some((node) => node.contains(lost)))
    if (!change) return
    last = undefined
    // Until then others may have taken the focus, and the page may have another name.
    afterPaint(() => {
      for (const place of [lost.isConnected ? lost : placeOf(change), app.querySelector<HTMLElement>(topPage)])
        if (document.activeElement === document.body) focusOn(place)
    })
  })
  app.addEventListener('focusin', note)
  observer.observe(app, { subtree: true, childList: true })
  return () => {
    app.removeEventListener('focusin', note)
    observer.disconnect()
  }
}

/** What stands now where something was removed, or lies around it. */
function placeOf({ target, previousSibling, nextSibling }: MutationRecord) {
  const next = previousSibling?.isConnected ? previousSibling.nextSibling : (target.firstChild ?? nextSibling)
  const place = next instanceof HTMLElement && !next.matches(controls) ? next : (target as HTMLElement)
  // With its heading, a page has become another one, and tells its name.
  return place.querySelector('h1') ? place.closest<HTMLElement>(`[role="dialog"], ${topPage}`) : place
}

function focusOn(place: HTMLElement | null) {
  if (!place?.isConnected || place.closest('[inert]')) return
  if (!place.hasAttribute('tabindex') && !place.matches(controls)) {
    place.tabIndex = -1
    place.addEventListener('blur', () => place.removeAttribute('tabindex'), { once: true })
  }
  // Fingers have no use for a ring.
  const focusVisible = matchMedia('(pointer: coarse)').matches ? false : undefined
  place.focus({ preventScroll: true, focusVisible })
}
