import { Hono } from 'hono'

/** The local marketplace with the outside services' stand-ins: `Request` in, `Response` out. */
export function createSandbox() {
  const app = new Hono()
  return { fetch: (request: Request) => app.fetch(request) }
}

export type Sandbox = ReturnType<typeof createSandbox>
