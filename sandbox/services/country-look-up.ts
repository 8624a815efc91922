import { Hono } from 'hono'
import { Choice } from '../control/panel.ts'
import type { World } from '../world.ts'

/** Tells from which country and address a request comes. */
export function countryLookUp(world: World) {
  const country = new Choice('country', ['US', 'GB', 'MX', 'unknown'])
  world.panels.push({ title: 'Country look-up', rows: () => [{ name: 'Every device', settings: [country] }] })

  return new Hono().get('/sandbox/ip/json', ({ json }) =>
    json(
      country.value === 'unknown'
        ? { status: 'fail' }
        : { status: 'success', countryCode: country.value, query: '203.0.113.7' },
    ),
  )
}
