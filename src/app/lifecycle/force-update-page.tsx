import logo from '#assets/logo/with-background.svg'
import { services } from '#core/locator/service-locator.ts'
import { openStorePage } from '#core/platform/open-store-page.ts'
import { appConfig } from '#data/configuration.ts'
import { Button } from '#ui/controls/button.tsx'
import style from './force-update-page.module.css'

/** Covers the app for good: this version may no longer be used. */
export function ForceUpdatePage() {
  return (
    <div className={style.page}>
      <img src={logo} alt="Vixo" />
      <p className={style.request}>To continue using Vixo, please update your app now.</p>
      <Button
        kind="text"
        className={style.update}
        onClick={() => void openStorePage(services.get(appConfig).links.store)}
      >
        Update Now
      </Button>
      <p className={style.note}>Your update will be free of charge.</p>
    </div>
  )
}
