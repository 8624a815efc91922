import { Hono } from 'hono'
import { bodyOf, refusal } from '../wire.ts'
import type { World } from '../world.ts'

/**
 * Services that exist only on phones: attribution, session recording, fraud detection, push and the like. In a browser
 * their local versions post each call here, as {call, …arguments}.
 */
export const phoneServices = (world: World) =>
  new Hono().post('/sandbox/phone/:service', async ({ req, json }) => {
    const service = req.param('service').replaceAll('-', ' ')
    const { call, ...passed } = await bodyOf(req, { call: 'string' })
    const { userId } = passed as { userId?: unknown }
    if (userId !== undefined && !/^[1-9]\d*$/.test(String(userId)))
      throw refusal(400, { message: 'A user id is a decimal text, and not "0".' })
    world.reports.add(service, call, passed)
    return json(service === 'attribution' ? { installationId: '1798675200000-1001001001001001001' } : {})
  })
