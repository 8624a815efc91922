import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { Form } from '#ui/fields/form.tsx'
import { TextArea } from '#ui/fields/text-area.tsx'
import { TextField } from '#ui/fields/text-field.tsx'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { answerTo, mailReplyController } from './mail-reply-controller.ts'
import style from './mail-reply-screen.module.css'
import { registerMail } from './register.ts'

services.load(registerMail)

const longestMessage = 9000
const longestSubject = 50

/** The customer answers a mail. */
export default function MailReplyScreen() {
  const navigation = useNavigation()
  const { extra: mail } = usePage('mailDetailReply')
  const controller = useController(mailReplyController, mail)
  const { reply, isSendingMail } = useScreenState(controller)

  useReactions(controller, ({ mailSent }) => {
    mailSent?.take((sent) => {
      // From the reply, the way back leads to the mailbox.
      if (!navigation.popToRoute('mail')) navigation.navigateToRoute('mail')
      void navigation.pushNamedRoute('mailDetail', { extra: { mailDetail: sent, isFromReply: true } })
    })
  })

  const change = (changes: { subject: string } | { message: string }) =>
    controller.add({ type: 'replyChanged', changes })
  const cancel = () => {
    controller.add({ type: 'cancelReply' })
    void navigation.back()
  }
  if (!reply) return <TopBarPage title="Reply">{null}</TopBarPage>
  return (
    <TopBarPage title="Reply">
      <Form className={style.form} onSubmit={() => controller.add({ type: 'sendReply' })}>
        <ScrollingBody
          bottom={
            <div className={style.actions}>
              <Button kind="outlined" onClick={cancel}>
                Cancel
              </Button>
              <Button type="submit" isBusy={isSendingMail} disabled={!reply.subject || !reply.message}>
                Send
              </Button>
            </div>
          }
        >
          <div className={style.fields}>
            <TextField
              label="Subject"
              initialText={reply.subject}
              messageLines={0}
              input={{ maxLength: Math.max(longestSubject, answerTo(mail).length) }}
              onChange={(subject) => change({ subject })}
            />
            <TextArea
              label="Enter Message"
              initialText={reply.message}
              longest={longestMessage}
              onChange={(message) => change({ message })}
            />
          </div>
        </ScrollingBody>
      </Form>
    </TopBarPage>
  )
}
