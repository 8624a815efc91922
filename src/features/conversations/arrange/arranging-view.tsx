import call from '@material-symbols/svg-400/rounded/call.svg?raw'
import chat from '@material-symbols/svg-400/rounded/chat_bubble.svg?raw'
import { useId } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { useNavigation } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { Form } from '#ui/fields/form.tsx'
import { PhoneEntryField } from '#ui/fields/phone-entry-field.tsx'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import { DiscountedFeeList, FeeWarningLine, TotalChargedView } from '#ui/money/fees.tsx'
import { phoneSharing } from '../phone/phone-sharing.ts'
import style from './arrange.module.css'
import type { ContentProps } from './arrange-conversation-screen.tsx'
import { placeInLine, waitExplanation, waitLabel, waitTimeText } from './line-texts.ts'
import { PlaceInLineCard } from './place-in-line.tsx'
import { TalkTimeRow } from './talk-time-row.tsx'

/** What a place in the line means and costs, before the customer takes it. */
export function ArrangingView({ controller, listing, kind, method, header, whenOnline }: ContentProps) {
  const navigation = useNavigation()
  const form = useId()
  const { feesEnvelop, feesError, advisor, phone } = useScreenState(controller)
  const isChat = kind === 'chat'
  const name = listing.advisor?.name ?? ''
  const { awaiting, estimatedWaitTime } = advisor?.conversateWaitList ?? {}
  const charges = feesEnvelop?.fees.charges ?? []
  const discounted = charges.filter(({ discount }) => discount)

  const addMinutes = async () => {
    const payload = { isChat, source: isChat ? 'arrange_chat' : 'arrange_call', listing, method }
    const outcome = await navigation.pushNamedRoute('preConversationFunds', { extra: { payload } })
    if (outcome) controller.add({ type: 'load' })
  }
  return (
    <ScrollingBody
      bottom={
        <Button
          type="submit"
          form={form}
          isWide
          icon={isChat ? chat : call}
          disabled={!feesEnvelop || feesEnvelop.talkTime.current < 1 || phone.typed?.isValid === false}
        >
          Arrange {isChat ? 'Chat' : 'Call'}
        </Button>
      }
    >
      <Form
        id={form}
        className={style.content}
        onSubmit={() => whenOnline(() => controller.add({ type: 'arrangeTapped' }))}
      >
        {header}
        <p className={style.text}>
          {name} isn’t available right now. You can arrange a chat, and you will receive a notification when {name}{' '}
          becomes available.
        </p>
        <PlaceInLineCard
          place={awaiting == null ? '-' : placeInLine(awaiting + 1)}
          wait={waitTimeText(estimatedWaitTime)}
          label={waitLabel(advisor, kind)}
          explanation={{ title: waitLabel(advisor, kind, true), message: waitExplanation(awaiting ?? 0) }}
        />
        <TalkTimeRow controller={controller} onAddMinutes={() => whenOnline(addMinutes)} />
        {charges.length > 0 && <TotalChargedView fees={feesEnvelop!.fees} total={0} showTotal={false} />}
        {discounted.length > 0 && <DiscountedFeeList fees={discounted} />}
        <section>
          <h3 className={style.heading}>{isChat ? 'Phone Number' : 'Call Back'}</h3>
          <p className={style.note}>{phoneSharing(kind)}</p>
        </section>
        <PhoneEntryField
          // Another page may have changed the number.
          key={phone.onFile?.number}
          entry={phone}
          onChange={(value) => controller.add({ type: 'phoneChanged', value })}
        />
        {feesError && <FeeWarningLine>{feesError}</FeeWarningLine>}
      </Form>
    </ScrollingBody>
  )
}
