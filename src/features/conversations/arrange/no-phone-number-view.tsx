import { useId } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { useNavigation } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { Form } from '#ui/fields/form.tsx'
import { PhoneEntryField } from '#ui/fields/phone-entry-field.tsx'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import { phoneSharing } from '../phone/phone-sharing.ts'
import style from './arrange.module.css'
import type { ContentProps } from './arrange-conversation-screen.tsx'

/** For a customer whom the marketplace couldn't reach. */
export function NoPhoneNumberView({ controller, listing, header }: ContentProps) {
  const navigation = useNavigation()
  const form = useId()
  const phone = useScreenState(controller, ({ phone }) => phone)
  return (
    <ScrollingBody
      bottom={
        <>
          <Button type="submit" form={form} isWide disabled={!phone.typed?.isValid}>
            Continue
          </Button>
          <h3 className={style.why}>Why do you need my number?</h3>
          <p className={style.note}>{phoneSharing('call')}</p>
        </>
      }
    >
      <Form id={form} className={style.content} onSubmit={() => controller.add({ type: 'phoneContinued' })}>
        {header}
        <button
          type="button"
          className={style.text}
          onClick={() => void navigation.pushNamedRoute('advisorDetail', { extra: { keyListing: listing } })}
        >
          {listing.advisor?.name} isn't available right now, but you can always arrange a call for later when they are.
        </button>
        <PhoneEntryField entry={phone} onChange={(value) => controller.add({ type: 'phoneChanged', value })} />
      </Form>
    </ScrollingBody>
  )
}
