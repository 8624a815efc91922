import { useId } from 'react'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, usePage } from '#core/navigation/index.ts'
import { takesTexts } from '#data/customer/phone-entry.ts'
import { Button } from '#ui/controls/button.tsx'
import { CloseButton } from '#ui/controls/close-button.tsx'
import { showFailure } from '#ui/dialogs/index.ts'
import { Form } from '#ui/fields/form.tsx'
import { PhoneEntryField } from '#ui/fields/phone-entry-field.tsx'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { useWhenOnline } from '#ui/notices/index.ts'
import { registerConversations } from '../register.ts'
import { smsNotificationController } from './sms-notification-controller.ts'
import style from './sms-notification-screen.module.css'

services.load(registerConversations)

export default function SmsNotificationScreen() {
  const page = usePage('smsNotification')
  const form = useId()
  const controller = useController(smsNotificationController, page.extra.phone)
  const { phone, isLoading } = useScreenState(controller)
  const whenOnline = useWhenOnline()
  useReactions(controller, ({ answer, failure }) => {
    answer?.take((isEnabled) => page.pop(isEnabled))
    failure?.take((error) => void showFailure(page, error))
  })
  // Until a number is known, it may well be one.
  const canText = !phone.typed || takesTexts(phone)
  return (
    <TopBarPage title="SMS Notifications" onBack={null} actions={<CloseButton onClick={() => page.pop()} />}>
      <LoadingOverlay isLoading={isLoading}>
        <ScrollingBody
          bottom={
            <Button type="submit" form={form} isWide disabled={!phone.typed?.isValid}>
              {canText ? 'Enable SMS' : 'Continue without SMS'}
            </Button>
          }
        >
          <Form id={form} onSubmit={() => whenOnline(() => controller.add({ type: 'submit' }))}>
            <h2 className={style.title}>Enable SMS to get notified for the arranged call.</h2>
            {!canText && (
              <p className={style.warning}>
                Without enabled SMS you will not get notified for the arranged conversation
              </p>
            )}
            <div className={style.phone}>
              <PhoneEntryField
                entry={phone}
                errorText={canText ? undefined : 'Only US numbers are supported for SMS'}
                onChange={(value) => controller.add({ type: 'phoneChanged', value })}
              />
            </div>
            <p className={style.note}>
              Vixo will notify you via SMS (text) to your phone number when your advisor becomes available or sends you
              a message. Send a ‘Stop’ reply to stop all notifications to this number. Message and data rates apply.
            </p>
          </Form>
        </ScrollingBody>
      </LoadingOverlay>
    </TopBarPage>
  )
}
