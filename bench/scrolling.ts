export const frame = () => new Promise<number>(requestAnimationFrame)

/** Scrolls to the end as fast as a thumb throws a list, a screen in a quarter of a second, and counts the late frames. */
export async function scrollToTheEnd(scroller: HTMLElement) {
  let frames = 0
  let late = 0
  for (let last = await frame(); scroller.scrollTop + scroller.clientHeight < scroller.scrollHeight - 1; frames++) {
    scroller.scrollTop += 56
    const now = await frame()
    if (now - last > 18) late++
    last = now
  }
  return `${late} of ${frames}`
}
