import { useEffect, useSyncExternalStore } from 'react'
import { useReactions } from '#core/controller/index.ts'
import { loadScreen, useController, useNavigation } from '#core/navigation/index.ts'
import { useNetwork } from '#core/network/index.ts'
import { launchLogo } from '#core/platform/index.ts'
import { useNetworkNotices } from '#ui/notices/index.ts'
import { appStartController } from './app-start-controller.ts'
import style from './splash-screen.module.css'

/** Keeps the logo in sight until the network is there and the first page is known. */
export default function SplashScreen() {
  const navigation = useNavigation()
  const controller = useController(appStartController)
  const network = useNetwork()
  useNetworkNotices()
  const state = useSyncExternalStore(network.listen, () => network.state)

  useEffect(() => {
    if (state === 'CONNECTED') controller.add({ type: 'started' })
  }, [state, controller])

  useReactions(controller, (decision) => {
    if (decision.status === 'initial') return
    const next = decision.isOnboarded ? 'home' : 'onboarding'
    const leave = () => navigation.navigateToRoute(next)
    // The logo makes way for a page, not for an empty one. A page that can't be loaded says so itself.
    loadScreen(navigation.routes[next]).then(leave, leave)
  })

  return (
    <main className={style.splash}>
      <div className={style.waiting} data-network={state}>
        <img src={launchLogo} alt="Vixo" decoding="sync" />
        {state !== 'CONNECTED' && (
          <p className={style.message} role="status">
            Connecting Shortly...
          </p>
        )}
      </div>
    </main>
  )
}
