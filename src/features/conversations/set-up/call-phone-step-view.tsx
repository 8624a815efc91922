import { useId } from 'react'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { useController, usePage } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { showFailure } from '#ui/dialogs/index.ts'
import { Form } from '#ui/fields/form.tsx'
import { PhoneEntryField } from '#ui/fields/phone-entry-field.tsx'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import { phoneSharing } from '../phone/phone-sharing.ts'
import { callPhoneNumberController } from './call-phone-number-controller.ts'
import style from './set-up.module.css'

/** Asks a customer without a phone where to call them. */
export function CallPhoneStepView({ onAdded }: { onAdded(): void }) {
  const page = usePage()
  const form = useId()
  const controller = useController(callPhoneNumberController)
  const { phone, isLoading } = useScreenState(controller)
  useReactions(controller, ({ phoneAdded, failure }) => {
    phoneAdded?.take(onAdded)
    failure?.take((error) => void showFailure(page, error))
  })
  return (
    // A number that is corrected while the first one is being saved would be lost.
    <LoadingOverlay isLoading={isLoading}>
      <ScrollingBody
        bottom={
          <Button type="submit" form={form} isWide disabled={!phone.typed?.isValid || !!phone.refusal}>
            Continue
          </Button>
        }
      >
        <h3 className={style.title}>Which Number Should We Call At?</h3>
        <Form id={form} className={style.phone} onSubmit={() => controller.add({ type: 'submit' })}>
          <PhoneEntryField
            entry={phone}
            help="Will be connected to the profile info"
            onChange={(value) => controller.add({ type: 'phoneChanged', value })}
          />
        </Form>
        <h3 className={style.heading}>Why Do We Need Your Number?</h3>
        <p className={style.text}>{phoneSharing('call')}</p>
      </ScrollingBody>
    </LoadingOverlay>
  )
}
