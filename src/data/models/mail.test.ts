import { expect, test } from 'vitest'
import { Mail, Mailbox, MailReplyRequest, MailsResponse } from './mail.ts'
import { testRoundTrips } from './test-round-trip.ts'

testRoundTrips({
  'a page of the inbox': [
    MailsResponse,
    {
      state: { pageIndex: 0, pageSize: 20, totalItems: 1 },
      data: [
        {
          mailId: 4711,
          mailType: 13,
          receivedDate: '2026-03-05T14:07:00.000',
          isRead: true,
          isPaid: false,
          senderName: 'Mira Vale',
          subject: 'Your reading',
          boxType: 'Inbox',
          body: '<p>Hello</p>',
          mailTypeDescription: 'Payment Request',
          formatedCost: '$12.50',
          recepientName: 'Dana',
          recepientId: 1042,
          senderId: 70,
          serviceId: 7,
        },
      ],
    },
  ],
  'a reply': [
    MailReplyRequest,
    {
      body: '<p>Thanks</p>',
      inReferenceToMailId: '4711',
      recipientList: 'Mira Vale',
      subject: 'Re: Your reading',
      boxType: 'outbox',
      setDateFormatted: 'Mar 5, 2026 14:07 PM',
    },
  ],
  counters: [Mailbox, { totalMails: 12, unreadEmails: 3 }],
})

test.each([
  [{}, { mailType: 'regular', isRead: false, serviceId: 0, receivedDate: null, mailbox: 'inbox' }],
  [
    { mailType: 12, boxType: 'Sent' },
    { mailType: 'regular', mailbox: 'inbox' },
  ],
  [
    { mailType: 14, boxType: 'OUTBOX' },
    { mailType: 'payToView', mailbox: 'outbox' },
  ],
])('a mail with %j', (json, expected) => {
  expect(Mail.fromJson({ senderName: 'Mira Vale', subject: '', boxType: 'inbox', ...json })).toMatchObject(expected)
})
