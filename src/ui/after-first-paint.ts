import { useEffect, useState } from 'react'
import { reachOwnServer } from '#core/platform/index.ts'
import { remember } from '#core/platform/remember.ts'
import { pause, traffic } from '#core/timing/index.ts'

/** A browser never asks again for a module that once didn't come. So nothing is imported before its server answers. */
const reachServer = remember(reachOwnServer)

const loaded = new WeakMap<() => Promise<unknown>, unknown>()

/**
 * What `load` imports, once the screen has its content. It is there before anybody needs it: what tells of a lost network
 * can't be loaded then. Whoever needs it sooner says so.
 */
export function useAfterFirstPaint<Content>(load: () => Promise<Content>, isNeededNow = false): Content | undefined {
  const [, redraw] = useState({})
  useEffect(() => {
    if (loaded.has(load)) return
    let isCurrent = true
    const start = async () => {
      if (!isNeededNow) await traffic.calm()
      while (isCurrent && !loaded.has(load)) {
        try {
          await reachServer()
          loaded.set(load, await load())
        } catch {
          await pause(5_000)
        }
      }
      if (isCurrent) redraw({})
    }
    void start()
    return () => {
      isCurrent = false
    }
  }, [load, isNeededNow])
  return loaded.get(load) as Content | undefined
}
