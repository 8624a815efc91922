import { randomUUID } from 'node:crypto'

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

  forget(identifier: string) {
    this.#customerIds.delete(identifier)
  }
}
