import logo from '#assets/logo/with-background.svg'
import { services } from '#core/locator/service-locator.ts'
import { openOutside, phone } from '#core/platform/index.ts'
import { appConfig } from '#data/configuration.ts'
import { Button } from '#ui/controls/button.tsx'
import style from './force-update-page.module.css'

/** Covers the app for good: this version may no longer be used. */
export function ForceUpdatePage() {
  return (
    <div className={style.page}>
      <img src={logo} alt="Vixo" />
      <p className={style.request}>To continue using Vixo, please update your app now.</p>
      <Button kind="text" className={style.update} onClick={() => void openStorePage()}>
        Update Now
      </Button>
      <p className={style.note}>Your update will be free of charge.</p>
    </div>
  )
}

async function openStorePage() {
  const { packageName } = await phone.appInfo()
  openOutside(phone.name === 'android' ? `market://details?id=${packageName}` : services.get(appConfig).links.store)
}
