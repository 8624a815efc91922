import { randomUUID } from 'node:crypto'
import { createMiddleware } from 'hono/factory'
import { refusal } from '../wire.ts'
import type { World } from '../world.ts'

export const identifierHeader = 'x-qrzapi-id'

/** The identifiers handed out, each with the customer who signed in with it, if any. */
export class Visitors {
  readonly #customerIds = new Map<string, number | null>()

  /** A new identifier: a visitor's, or one bound to a customer. */
  welcome(customerId: number | null = null): string {
    const identifier = randomUUID()
    this.#customerIds.set(identifier, customerId)
    return identifier
  }

  /** The request's identifier, if it is one of ours. */
  identifierOf(request: Request): string | undefined {
    const identifier = request.headers.get(identifierHeader)
    return identifier !== null && this.#customerIds.has(identifier) ? identifier : undefined
  }

  customerIdOf(request: Request): number | null {
    return this.#customerIds.get(this.identifierOf(request) ?? '') ?? null
  }

  /** The request's identifier ends. */
  forget(request: Request) {
    this.#customerIds.delete(this.identifierOf(request) ?? '')
  }
}

/** Hands newcomers an identifier, and repeats everybody's with each successful reply. */
export const identifiers = (world: World) =>
  createMiddleware(async (context, next) => {
    const identifier = world.visitors.identifierOf(context.req.raw)
    if (!identifier && context.req.path === '/api/graphql')
      throw refusal(400, { errors: [{ message: 'Who are you?' }] })
    await next()
    if (!context.res.ok || context.res.headers.has(identifierHeader)) return
    context.header(identifierHeader, world.visitors.identifierOf(context.req.raw) ?? world.visitors.welcome())
  })
