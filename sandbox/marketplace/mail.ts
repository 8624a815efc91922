import { Hono } from 'hono'
import type { World } from '../world.ts'

/** A customer's mailbox. */
export const mail = (world: World) =>
  new Hono().get('/api/mail/status', ({ req, json }) => {
    const { mails } = world.signedIn(req.raw)
    return json({ totalMails: mails.length, unreadEmails: mails.filter(({ isRead }) => !isRead).length })
  })
