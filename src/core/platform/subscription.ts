import type { PluginListenerHandle } from '@capacitor/core'
import type { Release } from '#core/controller/index.ts'

/** Plug-ins subscribe in their own time. Who leaves before that is let go all the same. */
export function subscription(subscribe: () => Promise<PluginListenerHandle[]>): Release {
  const handles = subscribe()
  return () => void handles.then((all) => Promise.all(all.map((handle) => handle.remove())))
}
