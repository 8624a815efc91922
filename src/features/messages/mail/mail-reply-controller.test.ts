import { expect, test } from 'vitest'
import type { Mail } from '#data/models/mail.ts'
import { MailReplyController } from './mail-reply-controller.ts'
import { openMailbox } from './test-mailbox.ts'

async function openReply() {
  const opened = await openMailbox()
  const { mailbox, market } = opened
  const failures: unknown[] = []
  const [mail, otherMail] = mailbox.state.inbox.mails as [Mail, Mail]
  const openPage = (answered = mail) => {
    const showFailure = (error: unknown) => void failures.push(error)
    return new MailReplyController({ ...opened, clock: market.clock, showFailure }, answered)
  }
  const reply = openPage()
  const send = (message: string) => reply.handled({ type: 'sendReply', subject: 'Re: you', message })
  return { ...opened, failures, mail, otherMail, openPage, reply, send }
}

test('a reply arrives as it was typed, above the quoted mail, and stands in “Sent”', async () => {
  const { mailbox, mail, reply, send } = await openReply()
  await Promise.all([send('a <b & "c"\nsecond line'), send('a second tap')])
  const sent = reply.state.mailSent!.take()!
  expect(sent).toMatchObject({ senderName: mail.senderName, mailbox: 'outbox', subject: 'Re: you' })
  expect(sent.body).toContain(
    '<p>a &lt;b &amp; &quot;c&quot;<br>second line</p><br>------ Original Message ------<br>\n    From: ',
  )
  await expect.poll(() => mailbox.state.outbox).toMatchObject({ totalItems: 4, isLoading: false })
  expect(mailbox.state.currentTab).toBe('outbox')
})

test('a reply whose answer got lost is sent once, also when another mail was answered in between', async () => {
  const { market, mailbox, openPage, reply, failures, mail, otherMail, send } = await openReply()
  market.control.disturb('POST /api/mail/outbox', { answer: 'lost', times: 1 })
  const lost = send('Thank you')
  await market.clock.advance(1_000)
  market.control.disturb('GET /api/mail/outbox', { answer: 500, times: 1 })
  await market.clock.advance(70_000)
  await lost
  expect(failures).toHaveLength(1)
  expect(mailbox.drafts.get(mail.mailId)).toEqual({ subject: 'Re: you', message: 'Thank you' })
  reply.close()
  await openPage(otherMail).handled({ type: 'sendReply', subject: 'Re: you', message: 'Another' })
  const replyAnew = openPage()
  await replyAnew.handled({ type: 'sendReply', ...mailbox.drafts.get(mail.mailId)! })
  expect(replyAnew.state.mailSent!.take()).toMatchObject({ senderName: mail.senderName })
  await expect.poll(() => mailbox.state.outbox).toMatchObject({ totalItems: 5, isLoading: false })
  expect(mailbox.drafts.size).toBe(0)
})

test('a reply is sent also when its page has been left', async () => {
  const { mailbox, reply, send } = await openReply()
  const sending = send('On my way')
  await null
  reply.close()
  await sending
  await expect.poll(() => mailbox.state.outbox.totalItems).toBe(4)
  expect(mailbox.state.currentTab).toBe('inbox')
})
