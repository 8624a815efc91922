import { useEffect, useRef } from 'react'
import { useReactions } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useNavigation } from '#core/navigation/index.ts'
import { importInReach, openOutside, phone } from '#core/platform/index.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { agreementRequest, logOut } from '#features/account/index.ts'
import type { DeepLinkResult } from '#features/links/index.ts'
import { openFullScreenDialog, wholeApp } from '#ui/dialogs/index.ts'
import type { AppLifecycleCoordinatorController, BlockingModal } from './app-lifecycle-coordinator-controller.ts'

/** Carries out above all pages what the coordinator asks for. */
export function AppLifecycle({ coordinator }: { coordinator: AppLifecycleCoordinatorController }) {
  const navigation = useNavigation()

  useEffect(
    () => phone.lifeCycle.listen((state) => state === 'resumed' && coordinator.add({ type: 'appResumed' })),
    [coordinator],
  )

  useReactions(coordinator, ({ displayBlockingModal, navigateToRoute }) => {
    displayBlockingModal?.take((modal) => void display(modal))
    navigateToRoute?.take((result) => void followLink(result))
  })

  async function display(modal: BlockingModal) {
    if (modal === 'upgradeVersion') {
      const { ForceUpdatePage } = await importInReach(() => import('./force-update-page.tsx'))
      return openFullScreenDialog(wholeApp, () => <ForceUpdatePage />, { isBlocking: true, label: 'Update Vixo' })
    }
    const customer = await services.get(storedUser).getStoredUser()
    const decline = () => services.get(logOut).logOut(['home', 'auth'])
    if (customer) await services.get(agreementRequest).ask(customer, decline)
    coordinator.add({ type: 'agreementAccepted' })
  }

  /** The newest link that waits until a visitor has signed in, and the page where all of them do. */
  const afterSignIn = useRef<DeepLinkResult>(null)
  const signIn = useRef<Promise<boolean | undefined>>(null)

  async function followLink(result: DeepLinkResult) {
    if (!result.needsSignIn) return open(result)
    afterSignIn.current = result
    signIn.current ??= navigation.pushNamedRoute('signIn', { query: result.arguments }).finally(() => {
      signIn.current = null
    })
    const isSignedIn = await signIn.current
    result.onSignInEnded?.()
    if (isSignedIn && result === afterSignIn.current) open(result)
  }

  function open(result: DeepLinkResult) {
    if (result.useWebView) openOutside(result.target)
    else if (result.listing) navigation.navigateToRoute('advisorDetail', { extra: { keyListing: result.listing } })
    else navigation.goToLocation(result.target)
  }

  return null
}
