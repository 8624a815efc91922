import { useEffect, useState } from 'react'
import { reachOwnServer } from '#core/platform/index.ts'
import { remember } from '#core/platform/remember.ts'

/** A browser never asks again for a module that once didn't come. So nothing is imported before its server answers. */
const reachServer = remember(reachOwnServer)

const loaded = new WeakMap<() => Promise<unknown>, unknown>()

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
          await reachServer()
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
