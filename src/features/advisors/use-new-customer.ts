import { useEffect, useEffectEvent, useRef } from 'react'
import { useIsInSight } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { phone } from '#core/platform/index.ts'
import { storedUser } from '#features/account/index.ts'

/**
 * Calls `welcome` when a visitor comes back to the page as a customer, for whom other offers count. They may have signed
 * in on a page above it, or in another window.
 */
export function useNewCustomer(welcome: () => void) {
  const isInSight = useIsInSight()
  const wasVisitor = useRef(false)
  const look = useEffectEvent(async () => {
    const isCustomer = await services.get(storedUser).hasStoredUser()
    if (wasVisitor.current && isCustomer) welcome()
    wasVisitor.current = !isCustomer
  })
  useEffect(() => {
    if (isInSight) void look()
  }, [isInSight])
  useEffect(() => phone.lifeCycle.listen((state) => state === 'resumed' && void look()), [])
}
