/*
 * Serves a customer's mailbox: counting, listing, reading, answering and deleting. Each route
 * finds the signed-in customer and narrows that customer's mails to one folder, so mails of others
 * are as good as absent. `mailOf` shapes the answers, while new mails, whether replies or letters
 * from the panel, are stored through `keepMail`.
 */
import { Hono } from 'hono'
import { inCalifornia } from '../clock.ts'
import { bodyOf, refusal } from '../wire.ts'
import type { Customer } from './customers.ts'
import type { Ledger } from './ledger.ts'
import { letters, mailTypes } from './letters.ts'
import { keepMail, nameFor } from './mailboxes.ts'
import type { Mail } from './records.ts'

/** Below all others. */
const undated = Number.MIN_SAFE_INTEGER

const boxTypes = { inbox: 'Inbox', outbox: 'Outbox' }
const isBox = (name: string): name is Mail['box'] => name in boxTypes

/** As folders list it: the advisor stands as the sender, also of mails that the customer has written. */
const mailOf = (customer: Customer, { id, box, advisor, type, subject, body, at, isRead, cost, isPaid }: Mail) => ({
  mailId: id,
  mailType: type,
  receivedDate: at === null ? null : inCalifornia(at),
  isRead,
  isPaid,
  senderName: advisor.name,
  subject,
  boxType: boxTypes[box],
  body: body || null,
  mailTypeDescription: mailTypes.get(type),
  formatedCost: cost ? `$${cost.toFixed(2)}` : null,
  recepientName: nameFor(customer),
  recepientId: customer.id,
  senderId: advisor.id,
  serviceId: advisor.listingId,
})

/** A customer's mailbox. */
export function mail({ advisors, world }: Ledger) {
  // The filter gives a new array, so callers may sort it without disturbing the order in which the
  // customer's mails are kept.
  const inBox = ({ mails }: Customer, box: string) => {
    if (!isBox(box)) throw refusal(404, { message: 'There is no such folder.' })
    return mails.filter((mail) => mail.box === box)
  }
  // Adds the panel once for each mailbox service; the function stands below the `return` and is
  // hoisted.
  showWriter()

  // Routes are matched in the order in which they are added, so `status` has to come before
  // `:box`, or it would be looked up as a folder and refused.
  return new Hono()
    .get('/api/mail/status', ({ req, json }) => {
      const mails = inBox(world.signedIn(req.raw), 'inbox')
      return json({ totalMails: mails.length, unreadEmails: mails.filter(({ isRead }) => !isRead).length })
    })
    .get('/api/mail/:box', ({ req, json }) => {
      const customer = world.signedIn(req.raw)
      // Newest first; mails without a date go to the end.
      const mails = inBox(customer, req.param('box')).sort((a, b) => (b.at ?? undated) - (a.at ?? undated))
      const [pageIndex, pageSize] = [Number(req.query('pageIndex') ?? 0), Number(req.query('pageSize') ?? 20)]
      // Pages count from 0: of 45 mails in pages of 20, page 2 is the slice from 40 to 60 and
      // holds the last 5. A page past the end is empty, and `totalItems` still says 45.
      const page = mails.slice(pageIndex * pageSize, (pageIndex + 1) * pageSize)
      return json({
        state: { pageIndex, pageSize, totalItems: mails.length },
        data: page.map((mail) => mailOf(customer, mail)),
      })
    })
    .get('/api/mail/:box/:id', ({ req, json }) => {
      const customer = world.signedIn(req.raw)
      const mail = inBox(customer, req.param('box')).find(({ id }) => String(id) === req.param('id'))
      if (!mail) throw refusal(404, { message: 'There is no such mail.' })
      // Opening a mail is what marks it as read and lowers `unreadEmails`; listing it does not.
      mail.isRead = true
      return json(mailOf(customer, mail))
    })
    .post('/api/mail/outbox', async ({ req, json }) => {
      const customer = world.signedIn(req.raw)
      const { body, inReferenceToMailId, recipientList, subject } = await bodyOf(req, {
        ...{ body: 'string', inReferenceToMailId: 'string', recipientList: 'string' },
        ...{ subject: 'string', boxType: 'string', setDateFormatted: 'string' },
      })
      // Only mails in the customer's own inbox can be answered, so the advisor to write to is
      // taken from there and never from what was sent.
      const answered = inBox(customer, 'inbox').find(({ id }) => String(id) === inReferenceToMailId)
      if (!answered) throw refusal(404, { message: 'There is no such mail.' })
      const { advisor } = answered
      if (!body || !subject) throw refusal(422, { message: 'The mail is empty.' })
      // The name has to match exactly; it serves as a check, not as an address.
      if (recipientList !== advisor.name) throw refusal(422, { message: 'The mail is from somebody else.' })
      const reply = keepMail(customer, { box: 'outbox', advisor, subject, body, at: world.clock.now() })
      // Here the customer is the sender, so the names and ids that `mailOf` has filled in are
      // swapped by the later spreads.
      return json({
        ...mailOf(customer, reply),
        ...{ senderName: nameFor(customer), senderId: customer.id },
        ...{ recepientName: advisor.name, recepientId: advisor.id },
      })
    })
    .delete('/api/mail/:box/list/:ids', ({ req, json }) => {
      const customer = world.signedIn(req.raw)
      const ids = req.param('ids').split(',')
      // Ids without a mail are passed over as long as one is found: if only 4701 exists, '4701,9'
      // deletes it and succeeds. None at all is a 404.
      const gone = inBox(customer, req.param('box')).filter(({ id }) => ids.includes(String(id)))
      if (gone.length === 0) throw refusal(404, { message: 'There is no such mail.' })
      // Puts a new array in place of the old one, so code must not hold on to `customer.mails`
      // across requests.
      customer.mails = customer.mails.filter((mail) => !gone.includes(mail))
      return json({})
    })

  /** On `/sandbox`: lets the next advisor write to everybody. */
  function showWriter() {
    let written = 0
    const choose = () => {
      // The advisor is chosen with the count before it goes up, the letter with the count after:
      // the first click takes advisor 0 and letter 1. Both start over at the end of their lists.
      const advisor = advisors.all[written++ % advisors.all.length]!
      const write = letters[written % letters.length]!
      for (const customer of world.customers.all)
        keepMail(customer, {
          advisor,
          ...write(advisor, nameFor(customer)),
          at: world.clock.now(),
          isRead: false,
        })
    }
    world.panels.push({
      title: 'Mail',
      rows: () => [
        {
          name: 'An advisor writes',
          hint: 'to every customer',
          settings: [{ name: 'mail', value: null, choices: ['Write'], choose }],
        },
      ],
    })
  }
}
