export const frame = () => new Promise<number>(requestAnimationFrame)

/** Scrolls to the end, or so far, as fast as a thumb throws a list, a screen in a quarter of a second, and counts the late frames. */
export async function scrollToTheEnd(scroller: HTMLElement, end = Number.POSITIVE_INFINITY) {
  let frames = 0
  let late = 0
  const isThere = () =>
    scroller.scrollTop >= end || scroller.scrollTop + scroller.clientHeight >= scroller.scrollHeight - 1
  for (let last = await frame(); !isThere(); frames++) {
    scroller.scrollTop += 56
    const now = await frame()
    if (now - last > 18) late++
    last = now
  }
  if (frames === 0) throw new Error('There was nothing to scroll through.')
  return `${late} of ${frames}`
}
