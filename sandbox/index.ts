import { Hono } from 'hono'
import { type Clock, systemClock } from './clock.ts'
import { World } from './world.ts'

/** The local marketplace with the outside services' stand-ins: `Request` in, `Response` out. */
export function createSandbox({ clock = systemClock }: { clock?: Clock } = {}) {
  const world = new World(clock)
  const app = new Hono()
  // Each part brings its routes: app.route('/api', advisors(world))
  return { fetch: (request: Request) => app.fetch(request), world }
}

export type Sandbox = ReturnType<typeof createSandbox>
