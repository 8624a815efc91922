import { useEffect, useState } from 'react'

const loaded = new Map<() => Promise<unknown>, unknown>()

/**
 * What `load` imports, once the first screen stands. It is there before anybody needs it: what tells of a lost network
 * can't be loaded then.
 */
export function useAfterFirstPaint<Content>(load: () => Promise<Content>): Content | undefined {
  const [, redraw] = useState({})
  useEffect(() => {
    if (loaded.has(load)) return
    let timer: ReturnType<typeof setTimeout>
    const start = (delay: number) => {
      timer = setTimeout(async () => {
        try {
          loaded.set(load, await load())
          redraw({})
        } catch {
          start(5_000)
        }
      }, delay)
    }
    start(100)
    return () => clearTimeout(timer)
  }, [load])
  return loaded.get(load) as Content | undefined
}
