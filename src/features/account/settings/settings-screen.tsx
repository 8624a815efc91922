import on from '@material-symbols/svg-400/rounded/check_circle.svg?raw'
import card from '@material-symbols/svg-400/rounded/credit_card.svg?raw'
import off from '@material-symbols/svg-400/rounded/do_not_disturb_on.svg?raw'
import warning from '@material-symbols/svg-400/rounded/error.svg?raw'
import password from '@material-symbols/svg-400/rounded/lock_reset.svg?raw'
import version from '@material-symbols/svg-400/rounded/mobile_info.svg?raw'
import closeAccount from '@material-symbols/svg-400/rounded/no_accounts.svg?raw'
import sms from '@material-symbols/svg-400/rounded/sms.svg?raw'
import { useEffect, useState } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, useReturn } from '#core/navigation/index.ts'
import { phone } from '#core/platform/index.ts'
import { appConfig } from '#data/configuration.ts'
import { accountAttentionController } from '#data/customer/account-attention-controller.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { AccountMenuRow } from '#ui/controls/account-menu-row.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { MenuList } from '../menu/menu-list.tsx'
import { registerSettings } from './register.ts'
import { settingsController } from './settings-controller.ts'
import style from './settings-screen.module.css'

services.load(registerSettings)

export default function SettingsScreen() {
  const navigation = useNavigation()
  const attention = services.get(accountAttentionController)
  const refresh = () => attention.add({ type: 'refresh' })
  const controller = useController(settingsController)
  const { getsNoTexts, hasNothingToPayWith } = useScreenState(attention)
  const isSocialLogin = useScreenState(services.get(storedUser), (user) => user?.isSocialLogin === true)
  const appVersion = useAppVersion()
  useEffect(() => attention.add({ type: 'refresh' }), [attention])
  useReturn(refresh)

  const deleteAccount = () => {
    controller.add({ type: 'deleteAccountTapped' })
    const { support: url } = services.get(appConfig).links
    void navigation.pushNamedRoute('webViewParent', { extra: { title: 'Delete Account', url } })
  }
  return (
    <TopBarPage title="Settings">
      <MenuList>
        <AccountMenuRow
          title="SMS Notifications"
          subtitle={
            getsNoTexts !== null && (
              <span className={style.status}>
                <Icon svg={getsNoTexts ? off : on} size={16} />
                {getsNoTexts ? 'Off' : 'On'}
              </span>
            )
          }
          icon={sms}
          warningIcon={getsNoTexts ? warning : undefined}
          onTap={() => {
            controller.add({ type: 'smsNotificationTapped' })
            void navigation.pushNamedRoute('smsNotificationSettings')
          }}
        />
        <AccountMenuRow
          title="Payment Methods"
          icon={card}
          warningIcon={hasNothingToPayWith ? warning : undefined}
          onTap={() => {
            controller.add({ type: 'paymentMethodsTapped' })
            void navigation.pushNamedRoute('paymentMethod', { extra: { mode: 'update', source: 'settings' } })
          }}
        />
        {!isSocialLogin && (
          <AccountMenuRow
            title="Reset Password"
            icon={password}
            onTap={() => {
              controller.add({ type: 'resetPasswordTapped' })
              void navigation.pushNamedRoute('resetPassword')
            }}
          />
        )}
        <AccountMenuRow title="Delete Account" icon={closeAccount} onTap={deleteAccount} />
        <hr className={style.line} />
        <AccountMenuRow title="App Version" subtitle={appVersion} icon={version} />
      </MenuList>
    </TopBarPage>
  )
}

/** With the number of its build, where there is one. */
function useAppVersion() {
  const [known, setKnown] = useState('')
  useEffect(() => {
    void phone.appInfo().then(({ version, buildNumber }) => setKnown(`${version} ${buildNumber}`.trim()))
  }, [])
  return known
}
