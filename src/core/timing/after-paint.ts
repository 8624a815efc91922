import type { Release } from '#core/controller/lifetime.ts'

/** Does something once what has just changed is in sight. On a slow phone, the answer to a tap comes sooner without it. */
export function afterPaint(work: () => void): Release {
  let timer: ReturnType<typeof setTimeout> | undefined
  const frame = requestAnimationFrame(() => {
    timer = setTimeout(work)
  })
  return () => {
    cancelAnimationFrame(frame)
    clearTimeout(timer)
  }
}
