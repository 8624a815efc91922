import { expect, test } from 'vitest'
import { DateTime } from '#core/values/index.ts'
import { Draft } from '#data/customer/draft.ts'
import type { Mail } from '#data/models/mail.ts'
import { MailReplyController, ReplyDraft } from './mail-reply-controller.ts'
import { MailRepository } from './mail-repository.ts'
import { openMailbox } from './test-mailbox.ts'

async function openReply() {
  const opened = await openMailbox()
  const { mailbox, market, user } = opened
  const [mail, otherMail] = mailbox.state.inbox.mails as [Mail, Mail]
  const openPage = async (answered = mail, mails = opened.mails) => {
    const draft = new Draft(market.store, user, `reply ${answered.mailId}`, ReplyDraft)
    const page = new MailReplyController({ ...opened, mails, draft, clock: market.clock }, answered)
    await page.handled({ type: 'opened' })
    return page
  }
  const write = async (page: MailReplyController, message: string) => {
    await page.handled({ type: 'replyChanged', changes: { subject: 'Re: you' } })
    await page.handled({ type: 'replyChanged', changes: { message } })
  }
  const reply = await openPage()
  const send = async (message: string) => {
    await write(reply, message)
    await reply.handled({ type: 'sendReply' })
  }
  return { ...opened, mail, otherMail, openPage, write, reply, send }
}

test('a reply arrives as it was typed, above the quoted mail with its own day, and stands in “Sent”', async () => {
  const { mailbox, mail, openPage, write } = await openReply()
  const reply = await openPage(mail.with({ receivedDate: DateTime.fromJson('2026-03-05T23:30:00') }))
  await write(reply, 'a <b & "c"\nsecond line')
  await Promise.all([reply.handled({ type: 'sendReply' }), reply.handled({ type: 'sendReply' })])
  const sent = reply.state.mailSent!.take()!
  expect(sent).toMatchObject({ senderName: mail.senderName, mailbox: 'outbox', subject: 'Re: you' })
  expect(sent.body).toContain(
    '<p>a &lt;b &amp; &quot;c&quot;<br>second line</p><br>------ Original Message ------<br>\n    From: ',
  )
  expect(sent.body).toContain('Sent: 03/5/2026<br>')
  await expect.poll(() => mailbox.state.outbox).toMatchObject({ totalItems: 4, isLoading: false })
  expect(mailbox.state.currentTab).toBe('outbox')
})

test('a reply whose answer got lost is sent once, also when another mail was answered in between', async () => {
  const { market, mailbox, openPage, write, reply, failures, mail, otherMail, send } = await openReply()
  market.control.disturb('POST /api/mail/outbox', { answer: 'lost', times: 1 })
  const lost = send('Thank you')
  await market.clock.advance(1_000)
  market.control.disturb('GET /api/mail/outbox', { answer: 500 })
  await market.clock.advance(70_000)
  await lost
  market.control.calm()
  expect(failures).toHaveLength(1)
  reply.close()
  const other = await openPage(otherMail)
  await write(other, 'Another')
  await other.handled({ type: 'sendReply' })
  const replyAnew = await openPage()
  expect(replyAnew.state.reply).toMatchObject({ subject: 'Re: you', message: 'Thank you' })
  expect(replyAnew.state.mailSent!.take()).toMatchObject({ senderName: mail.senderName })
  await expect.poll(() => mailbox.state.outbox).toMatchObject({ totalItems: 5, isLoading: false })
  expect((await openPage()).state.reply).toMatchObject({ message: '' })
})

test('what a customer has written waits for them until it is sent or given up, and nobody else sees it', async () => {
  const { market, openPage, write, reply, send } = await openReply()
  market.control.disturb('POST /api/mail/outbox', { answer: 400, times: 1 })
  await send('Thnak you')
  await write(reply, 'Thank you')
  reply.close()

  const isThere = async () => (await openPage()).state.reply!.message === 'Thank you'
  expect(await isThere()).toBe(true)
  await market.endSignIn()
  await market.signIn('olivia@example.com')
  expect(await isThere()).toBe(false)
  await (await openPage()).handled({ type: 'cancelReply' })
  await market.signIn()
  expect(await isThere()).toBe(true)

  await (await openPage()).handled({ type: 'cancelReply' })
  expect(await isThere()).toBe(false)
})

test('a reply is sent also when its page has been left', async () => {
  const { mailbox, write, reply } = await openReply()
  await write(reply, 'On my way')
  const sending = reply.handled({ type: 'sendReply' })
  await null
  reply.close()
  await sending
  await expect.poll(() => mailbox.state.outbox.totalItems).toBe(4)
  expect(mailbox.state.currentTab).toBe('inbox')
})

test.each([
  ['is opened anew meanwhile', { delay: 5_000 }, false],
  ['is opened after the app has ended', { answer: 'lost' }, true],
] as const)('a reply is sent once when its page %s', async (_, disturbance, hasEnded) => {
  const { market, mails, mail, openPage, write, reply } = await openReply()
  market.control.disturb('POST /api/mail/outbox', disturbance)
  await write(reply, 'On my way')
  void reply.handled({ type: 'sendReply' })
  await market.clock.advance(1_000)
  reply.close()
  const opening = openPage(mail, hasEnded ? new MailRepository(market.api, market.clock) : mails)
  await market.clock.advance(5_000)
  expect((await opening).state.mailSent?.take()).toMatchObject({ subject: 'Re: you' })
  expect((await openPage()).state.reply).toMatchObject({ message: '' })
})

test('a reply that has arrived isn’t sent again where the app has ended and nobody could look at first', async () => {
  const { market, mail, mailbox, openPage, write, reply } = await openReply()
  market.control.disturb('POST /api/mail/outbox', { answer: 'lost' })
  await write(reply, 'On my way')
  void reply.handled({ type: 'sendReply' })
  await market.clock.advance(1_000)
  reply.close()
  market.control.calm()
  market.control.disturb('GET /api/mail/outbox', { answer: 500 })
  const page = await openPage(mail, new MailRepository(market.api, market.clock))
  expect(page.state).toMatchObject({ mailSent: null, isSendingMail: false })
  market.control.calm()
  await page.handled({ type: 'sendReply' })
  expect(page.state.mailSent!.take()).toMatchObject({ subject: 'Re: you' })
  await mailbox.handled({ type: 'refresh', box: 'outbox' })
  expect(mailbox.state.outbox.totalItems).toBe(4)
})
