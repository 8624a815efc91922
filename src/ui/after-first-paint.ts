import { useEffect, useState } from 'react'
import { importInReach } from '#core/platform/index.ts'
import { traffic } from '#core/timing/index.ts'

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
      loaded.set(load, await importInReach(load, () => isCurrent))
      if (isCurrent) redraw({})
    }
    void start()
    return () => {
      isCurrent = false
    }
  }, [load, isNeededNow])
  return loaded.get(load) as Content | undefined
}
