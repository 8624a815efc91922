import { Hono } from 'hono'
import { checkUserId, jsonOf } from '../wire.ts'
import type { World } from '../world.ts'

interface Tracked {
  event: string
  properties?: Record<string, unknown>
}

/** Product analytics: what customers do, and who they are. */
export function productAnalytics(world: World) {
  const service = 'product analytics'
  /** Clients send an event again when they can't know whether it has arrived. */
  const taken = new Set<unknown>()

  /** The form field "data": one item or a list, as JSON or as Base64 of it. A beacon names no content type. */
  const itemsOf = async <Item>(request: Request): Promise<Item[]> => {
    const data = new URLSearchParams(await request.text()).get('data') ?? ''
    const items = jsonOf(/^[[{]/.test(data) ? data : Buffer.from(data, 'base64').toString())
    return [items].flat() as Item[]
  }
  const received = (isVerbose: boolean) => Response.json(isVerbose ? { status: 1, error: null } : 1)

  return new Hono()
    .post('/sandbox/analytics/track', async ({ req }) => {
      for (const { event, properties = {} } of await itemsOf<Tracked>(req.raw)) {
        if (taken.has(properties.$insert_id)) continue
        if (properties.$insert_id) taken.add(properties.$insert_id)
        if (event === '$identify') checkUserId(properties.distinct_id)
        world.reports.add(service, event, properties)
      }
      return received(req.query('verbose') === '1')
    })
    .post('/sandbox/analytics/engage', async ({ req }) => {
      for (const profile of await itemsOf(req.raw)) world.reports.add(service, 'profile', profile)
      return received(req.query('verbose') === '1')
    })
}
