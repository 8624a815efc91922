import { Hono } from 'hono'
import type { Notification } from '../marketplace/records.ts'
import { agreed } from '../settings.ts'
import { bodyOf, fieldsOf } from '../wire.ts'
import type { World } from '../world.ts'

const messageOf = ({ id, title, subtitle, html, at, expiresAt, isRead }: Notification, index: number) => ({
  messageId: id,
  campaignId: 301 + index,
  createdAt: at,
  ...(expiresAt !== null && { expiresAt }),
  content: { html, inAppDisplaySettings: { top: { percentage: 0 }, bottom: { percentage: 0 } } },
  saveToInbox: true,
  inboxMetadata: { title, subtitle, icon: '' },
  read: isRead,
})

/** Marketing messages: who the customer is, where to reach the phone, and the notifications for their e-mail address. */
export function messaging(world: World) {
  const success = { msg: '', code: 'Success', params: null }
  const notificationsOf = (email: string | null | undefined) =>
    (email && world.customers.withEmail(email)?.notifications) || []

  return new Hono()
    .basePath('/sandbox/messaging/api')
    .use('*', async ({ req, json }, next) => {
      if (req.header('api_key') === agreed.messagingKey) return next()
      return json({ msg: 'Invalid API key', code: 'BadApiKey', params: null }, 401)
    })
    .post('/users/update', async ({ req, json }) => {
      const user = await bodyOf(req, { email: 'string?', preferUserId: 'boolean', mergeNestedObjects: 'boolean' })
      world.reports.add('messaging', 'users/update', user)
      return json(success)
    })
    .post('/users/registerDeviceToken', async ({ req, json }) => {
      const registration = await bodyOf(req, { email: 'string?', preferUserId: 'boolean?', device: 'object' })
      fieldsOf(registration.device, { platform: 'string', applicationName: 'string?', token: 'string' })
      world.reports.add('messaging', 'users/registerDeviceToken', registration)
      return json(success)
    })

    .get('/inApp/getMessages', ({ req, json }) => {
      const { email, count, platform } = req.query()
      if (!email || !Number(count) || !platform)
        return json({ msg: 'email, count and platform are needed', code: 'BadParams', params: null }, 400)
      return json({ inAppMessages: notificationsOf(email).slice(0, Number(count)).map(messageOf) })
    })
    .post('/events/trackPushOpen', async ({ req, json }) => {
      const opened = await bodyOf(req, {
        ...{ email: 'string?', createdAt: 'number' },
        ...{ messageId: 'string?', campaignId: 'number' },
      })
      world.reports.add('messaging', 'events/trackPushOpen', opened)
      return json(success)
    })
    .post('/events/trackInAppOpen', async ({ req, json }) => {
      const opened = await bodyOf(req, { email: 'string?', createdAt: 'number', messageId: 'string?' })
      for (const message of notificationsOf(opened.email)) if (message.id === opened.messageId) message.isRead = true
      world.reports.add('messaging', 'events/trackInAppOpen', opened)
      return json(success)
    })
    .post('/events/inAppConsume', async ({ req, json }) => {
      const consumed = await bodyOf(req, { email: 'string?', messageId: 'string?', deleteAction: 'string' })
      const messages = notificationsOf(consumed.email)
      const place = messages.findIndex(({ id }) => id === consumed.messageId)
      if (place >= 0) messages.splice(place, 1)
      world.reports.add('messaging', 'events/inAppConsume', consumed)
      return json(success)
    })
}
