import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useBackHandler, useController, useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import { takesTexts } from '#data/customer/phone-entry.ts'
import { Button } from '#ui/controls/button.tsx'
import { SwitchRow } from '#ui/controls/choice-rows.tsx'
import { PhoneEntryField } from '#ui/fields/phone-entry-field.tsx'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { registerSmsSettings } from './register.ts'
import { smsNotificationSettingsController } from './sms-notification-settings-controller.ts'
import style from './sms-notification-settings-screen.module.css'

services.load(registerSmsSettings)

export default function SmsNotificationSettingsScreen() {
  const navigation = useNavigation()
  const page = usePage('smsNotificationSettings')
  const load = { type: 'load' } as const
  const controller = useController(smsNotificationSettingsController)
  const { enabled, phone, hasFailed, isSaving } = useScreenState(controller)
  useReturn(() => hasFailed && controller.add(load))
  useReactions(controller, ({ navigateBack }) => {
    navigateBack?.take(() => (page.isDeepLink ? navigation.navigateToRoute('home') : page.pop()))
  })
  useBackHandler(() => {
    // Whoever is tired of waiting may go: what is under way goes on.
    if (controller.state.isSaving) return true
    controller.add({ type: 'finish', isBack: true })
    return false
  })
  const { typed } = phone
  const canText = !!typed && takesTexts(phone)

  return (
    <TopBarPage title="SMS Notification">
      <LoadingOverlay isLoading={isSaving}>
        <ScrollingBody
          bottom={
            enabled && (
              <Button
                isWide
                disabled={!typed?.isValid || !typed.number || !canText}
                onClick={() => controller.add({ type: 'finish', isBack: false })}
              >
                Done
              </Button>
            )
          }
        >
          <p className={style.introduction}>Enable SMS to get notified for the arranged conversations.</p>
          {hasFailed ? (
            <div className={style.failure}>
              <RetryLine message="Your phone couldn’t be loaded." onRetry={() => controller.add(load)} />
            </div>
          ) : (
            <SwitchRow
              checked={enabled ?? false}
              disabled={enabled === null}
              onChange={({ target }) => controller.add({ type: 'toggled', enabled: target.checked })}
            >
              Enable SMS Notifications
            </SwitchRow>
          )}
          {enabled && (
            <div className={style.phone}>
              {typed && !canText && <p className={style.warning}>Only US numbers are supported for SMS</p>}
              <PhoneEntryField
                entry={phone}
                mode="sms"
                help="Will be connected to the profile info"
                onChange={(value) => controller.add({ type: 'phoneChanged', value })}
              />
              <p className={style.note}>
                Vixo will notify you via SMS(text) to your phone number when your advisor becomes available or sends you
                a message. Send a 'Stop' reply to stop all notifications to this number. Message and data rates apply.
              </p>
            </div>
          )}
        </ScrollingBody>
      </LoadingOverlay>
    </TopBarPage>
  )
}
