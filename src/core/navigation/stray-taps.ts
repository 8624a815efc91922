import { useEffect } from 'react'
import type { Release } from '#core/controller/index.ts'

/** In ms. Nobody sees what has come, and answers it, faster. */
export const reactionTime = 400
/** In px: as far apart are the two taps of a double tap. */
const fingertip = 40

const nothing = { page: Number.NEGATIVE_INFINITY, dialog: Number.NEGATIVE_INFINITY }
/** When the newest page and the newest dialog have come. */
let cameAt = nothing

/**
 * Tells `dropStrayTaps` that something has come into sight: the first taps may still be meant for what was there before. A
 * dialog that goes by itself counts too, for what it has covered.
 */
export function noteArrival(kind: keyof typeof nothing) {
  cameAt = { ...cameAt, [kind]: performance.now() }
}

/** The same for whatever is shown, if anything. */
export function useArrival(kind: keyof typeof nothing, shown: unknown) {
  useEffect(() => {
    if (shown !== undefined) noteArrival(kind)
  }, [kind, shown])
}

/**
 * Drops taps that would press something which the customer hasn't seen yet: in the first moment of a dialog, and the second
 * tap of a double tap where a new page has come, or the first tap has brought another control under the finger.
 */
export function dropStrayTaps(): Release {
  cameAt = nothing
  let last: { event: PointerEvent; control: Element | null } | undefined
  let isStray = false
  const onDown = (event: PointerEvent) => {
    const isNew = (time: number) => event.timeStamp - time < reactionTime
    const before = last
    const isNear = before && distance(before.event, event) <= fingertip
    const hasChanged = isNear && isNew(before.event.timeStamp) && controlAt(before.event) !== before.control
    isStray = isNew(cameAt.dialog) || !!(isNear && isNew(cameAt.page)) || !!hasChanged
    // However often an impatient finger taps on, all is meant for what it has hit first.
    last = { event, control: hasChanged ? before.control : controlAt(event) }
  }
  const onClick = (event: MouseEvent) => {
    // A mouse counts its clicks, and is faster than a finger at the next button.
    if (!isStray || !(last?.event.pointerType === 'touch' || event.detail > 1)) return
    isStray = false
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  window.addEventListener('pointerdown', onDown, true)
  window.addEventListener('click', onClick, true)
  return () => {
    window.removeEventListener('pointerdown', onDown, true)
    window.removeEventListener('click', onClick, true)
  }
}

const controlAt = ({ clientX, clientY }: PointerEvent) =>
  document.elementFromPoint(clientX, clientY)?.closest('button, a, input, label, [role], [tabindex]') ?? null

const distance = (from: PointerEvent, to: PointerEvent) =>
  Math.hypot(to.clientX - from.clientX, to.clientY - from.clientY)
