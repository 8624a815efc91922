import { type ComponentType, type ReactNode, useEffect, useRef, useState } from 'react'
import { useIsInSight } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { type RouteTable, useNavigation, usePage } from '#core/navigation/index.ts'
import { storedUser } from '#data/customer/stored-user.ts'

type Load = RouteTable[string]['load']

/** For a screen that makes no sense without a customer: visitors sign in first, or go back to where they were. */
export const forCustomers =
  (load: Load): Load =>
  async () => {
    const Screen = (await load()).default as ComponentType
    return {
      default: () => (
        <SignInGate>
          <Screen />
        </SignInGate>
      ),
    }
  }

function SignInGate({ children }: { children: ReactNode }) {
  const navigation = useNavigation()
  const page = usePage()
  const isInSight = useIsInSight()
  // Mostly it is known already, and the page is there at once.
  const [isOpen, setOpen] = useState(() => services.get(storedUser).state !== null)
  // A page that others covered before it was drawn has had its sign-in above it already: a reload brings back both.
  const hasAsked = useRef(!page.isNewest)

  useEffect(() => {
    if (isOpen || !isInSight) return
    let isCurrent = true
    const check = async () => {
      const isSignedIn = await services.get(storedUser).hasStoredUser()
      if (!isCurrent) return
      if (isSignedIn) return setOpen(true)
      if (hasAsked.current) return page.pop()
      hasAsked.current = true
      void navigation.pushNamedRoute('auth', { extra: { returnRoute: page.name } })
    }
    void check()
    return () => {
      isCurrent = false
    }
  }, [isOpen, isInSight, navigation, page])

  return isOpen && children
}
