/*
 * Takes one customer through listing and answering mail, then signs in another on the same caller,
 * who must find neither the mail nor a way to delete it.
 */
import { expect, test } from 'vitest'
import { Caller } from '../test-caller.ts'

const clara = { userNameEmail: 'customer@example.com', password: 'correct horse' }
const olivia = { userNameEmail: 'olivia@example.com', password: 'correct horse' }

test('everybody has their own mail, and answers only whoever has written', async () => {
  const caller = new Caller()
  await caller.signIn(clara)
  const { state, data } = (await caller.call('GET /api/mail/inbox?pageIndex=0&pageSize=20')).body
  expect([state, data.length]).toEqual([{ pageIndex: 0, pageSize: 20, totalItems: 45 }, 20])
  const [mail] = data
  const reply = {
    ...{ body: '<p>Hi</p>', inReferenceToMailId: String(mail.mailId), recipientList: mail.senderName },
    ...{ subject: 'Re: you', boxType: 'outbox', setDateFormatted: 'Dec 31, 2026 04:00 AM' },
  }
  // Each refusal changes a single field of a reply that is otherwise valid, so the status can only
  // be due to that field.
  const send = async (changes = {}) => caller.call('POST /api/mail/outbox', { ...reply, ...changes })
  expect((await send({ recipientList: 'Somebody else' })).status).toBe(422)
  expect((await send({ subject: '' })).status).toBe(422)
  expect((await send({ inReferenceToMailId: '1' })).status).toBe(404)
  // Unlike in folders, the customer is the sender in this answer. The date comes from the
  // sandbox's clock.
  expect((await send()).body).toMatchObject({
    ...{ senderName: 'Clara', recepientName: mail.senderName, boxType: 'Outbox' },
    receivedDate: '2026-12-31T04:00:00',
  })

  await caller.signIn(olivia)
  expect((await caller.call(`GET /api/mail/inbox/${mail.mailId}`)).status).toBe(404)
  expect((await caller.call(`DELETE /api/mail/inbox/list/${mail.mailId}`)).status).toBe(404)
  // The other customer's mailbox starts out empty.
  expect((await caller.call('GET /api/mail/status')).body).toEqual({ totalMails: 0, unreadEmails: 0 })
})
