import { useScreenState } from '#core/controller/index.ts'
import { useNavigation, usePage } from '#core/navigation/index.ts'
import { takesTexts } from '#data/customer/phone-entry.ts'
import { Button } from '#ui/controls/button.tsx'
import { SwitchRow } from '#ui/controls/choice-rows.tsx'
import { PhoneEntryField } from '#ui/fields/phone-entry-field.tsx'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import { AnimatedReveal } from '#ui/motion/animated-reveal.tsx'
import { phoneSharing } from '../phone/phone-sharing.ts'
import style from './arrange.module.css'
import type { ContentProps } from './arrange-conversation-screen.tsx'
import { placeInLine, waitExplanation, waitLabel, waitTimeText } from './line-texts.ts'
import { PlaceInLineCard } from './place-in-line.tsx'
import { TalkTimeRow } from './talk-time-row.tsx'

/** The customer is in the line, and says how to reach them when it is their turn. */
export function ArrangedView({ controller, kind, method, header, whenOnline }: ContentProps) {
  const navigation = useNavigation()
  const page = usePage()
  const { advisor, queuePosition, phone, isSmsEnabled, isKeyboardHidden } = useScreenState(controller)
  const isChat = kind === 'chat'
  const getsTexts = takesTexts(phone)

  const addMinutes = async () => {
    const source = isChat ? 'arrange_chat' : 'arrange_call'
    await navigation.pushNamedRoute('addFunds', { extra: { source, method } })
    controller.add({ type: 'refreshQuote' })
  }
  return (
    <ScrollingBody
      bottom={
        <div className={style.actions}>
          <Button kind="outlined" onClick={() => page.pop()}>
            Cancel {isChat ? 'Chat' : 'Call'}
          </Button>
          <Button
            disabled={!!phone.typed?.number && !phone.typed.isValid}
            onClick={() => whenOnline(() => controller.add({ type: 'confirmed' }))}
          >
            {getsTexts && !isSmsEnabled ? 'Update' : 'Done'}
          </Button>
        </div>
      }
    >
      <div className={style.content}>
        {header}
        <h2 className={style.arranged}>Your {isChat ? 'Chat' : 'Callback'} is Arranged</h2>
        <AnimatedReveal isVisible={isKeyboardHidden}>
          <PlaceInLineCard
            place={queuePosition ? placeInLine(queuePosition) : '-'}
            wait={waitTimeText(advisor?.conversateWaitList?.estimatedWaitTime)}
            label="Connecting Shortly..."
            explanation={{ title: waitLabel(advisor, kind, true), message: waitExplanation((queuePosition ?? 1) - 1) }}
          />
        </AnimatedReveal>
        <TalkTimeRow controller={controller} onAddMinutes={() => whenOnline(addMinutes)} />
        <section>
          <h3 className={style.heading}>{isChat ? 'Phone Number' : 'Call Back'}</h3>
          <p className={style.note}>{phoneSharing(kind)}</p>
        </section>
        <PhoneEntryField entry={phone} onChange={(value) => controller.add({ type: 'phoneChanged', value })} />
        {getsTexts ? (
          <section>
            <SwitchRow
              checked={isSmsEnabled}
              onChange={({ target }) => controller.add({ type: 'smsToggled', isEnabled: target.checked })}
            >
              SMS Notifications
            </SwitchRow>
            <p className={style.note}>You will receive updates via SMS to your phone number.</p>
          </section>
        ) : (
          <p className={style.framed}>Only US numbers are supported for SMS</p>
        )}
      </div>
    </ScrollingBody>
  )
}
