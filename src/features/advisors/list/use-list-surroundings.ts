import { useEffect } from 'react'
import { useIsInSight } from '#core/controller/index.ts'
import { phone } from '#core/platform/index.ts'
import { useNetworkNotices, useReconnection } from '#ui/notices/index.ts'
import type { AdvisorListController } from './advisor-list-controller.ts'

/** Tells a list when the app, its page and the network come and go, so that it shows what is true by now. */
export function useListSurroundings(controller: AdvisorListController) {
  useNetworkNotices({ isQuietAtFirst: true })
  useReconnection(() => controller.add({ type: 'reload' }))
  useEffect(
    () =>
      phone.lifeCycle.listen((state) => controller.add({ type: state === 'resumed' ? 'screenShown' : 'screenHidden' })),
    [controller],
  )
  const isInSight = useIsInSight()
  useEffect(() => controller.add({ type: 'sightChanged', isInSight }), [controller, isInSight])
}
