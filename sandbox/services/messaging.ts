import { Hono } from 'hono'
import { agreed } from '../settings.ts'
import { bodyOf, fieldsOf } from '../wire.ts'
import type { World } from '../world.ts'

/** Marketing messages: who the customer is, and where to reach the phone. */
export function messaging(world: World) {
  const success = { msg: '', code: 'Success', params: null }

  return new Hono()
    .use('/sandbox/messaging/api/*', async ({ req, json }, next) => {
      if (req.header('api_key') === agreed.messagingKey) return next()
      return json({ msg: 'Invalid API key', code: 'BadApiKey', params: null }, 401)
    })
    .post('/sandbox/messaging/api/users/update', async ({ req, json }) => {
      const user = await bodyOf(req, { email: 'string?', preferUserId: 'boolean', mergeNestedObjects: 'boolean' })
      world.reports.add('messaging', 'users/update', user)
      return json(success)
    })
    .post('/sandbox/messaging/api/users/registerDeviceToken', async ({ req, json }) => {
      const registration = await bodyOf(req, { email: 'string?', preferUserId: 'boolean?', device: 'object' })
      fieldsOf(registration.device, { platform: 'string', applicationName: 'string?', token: 'string' })
      world.reports.add('messaging', 'users/registerDeviceToken', registration)
      return json(success)
    })
}
