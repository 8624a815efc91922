import { launchLogo } from '#core/platform/index.ts'
import { Button } from '#ui/controls/button.tsx'
import style from './start-failure.module.css'

/** The app can't open: its store or its configuration is out of reach. */
export function StartFailure() {
  return (
    <main className={style.page}>
      <img src={launchLogo} alt="Vixo" />
      <p role="alert">Vixo could not be started. Please make sure that it may store data on this device.</p>
      <Button onClick={() => location.reload()}>Try again</Button>
    </main>
  )
}
