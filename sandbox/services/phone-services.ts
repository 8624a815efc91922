import { Hono } from 'hono'
import { bodyOf, checkUserId } from '../wire.ts'
import type { World } from '../world.ts'

/**
 * Services that exist only on phones: attribution, session recording, fraud detection and the like. In a browser their
 * local versions post each call here, as {call, …arguments}. A customer's id is the argument `userId`.
 */
export const phoneServices = (world: World) =>
  new Hono().post('/sandbox/phone/:service', async ({ req, json }) => {
    const service = req.param('service').replaceAll('-', ' ')
    const { call, ...passed } = await bodyOf(req, { call: 'string' })
    if ('userId' in passed) checkUserId(passed.userId)
    world.reports.add(service, call, passed)
    return json(service === 'attribution' ? { installationId: '1798675200000-1001001001001001001' } : {})
  })
