import { Hono } from 'hono'
import { bodyOf, checkUserId, fieldsOf } from '../wire.ts'
import type { World } from '../world.ts'

const logEntry = {
  'App Type': 'string',
  Type: 'string',
  'User ID': 'string',
  Message: 'string',
  Errors: 'object',
  'Platform Component': 'string',
  'Client Time': 'string',
  'App Version': 'string',
  'App Build Number': 'string',
  OS: 'string',
  'OS Version': 'string',
  Manufacturer: 'string',
  Model: 'string',
  'Escalation Type': 'string',
  Carrier: 'string',
  Source: 'string',
  'User Type': 'string',
  'Wifi Strength': 'string',
  'Network Strength': 'string',
  'Battery State': 'string',
  'Battery Level': 'string',
  'Network Type': 'string',
  'Is Save Mode': 'boolean',
} as const

/** What the marketplace itself is told: log lines, and who a visitor turned out to be. */
export const tracking = (world: World) =>
  new Hono()
    .post('/api/v2/logs', async ({ req, json }) => {
      const { event } = await bodyOf(req, { event: 'object' })
      const entry = fieldsOf(event, logEntry)
      world.reports.add('logs', `${entry.Type}: ${entry.Message.split('\n')[0]}`, event)
      return json({})
    })
    .post('/api/tracking', async ({ req, json }) => {
      const link = await bodyOf(req, { userId: 'string', distinctId: 'string' })
      checkUserId(link.userId)
      world.reports.add('marketplace', 'Visitor is customer', link)
      return json({})
    })
    .post('/api/tracking/appsflyer-devices', async ({ req, json }) => {
      const device = await bodyOf(req, {
        idfa: 'string',
        bundle_id: 'string',
        UserID: 'string',
        appsflyer_id: 'string',
        ip: 'string',
      })
      checkUserId(device.UserID)
      world.reports.add('marketplace', 'Attribution of a device', device)
      return json({})
    })
