import { Token } from '#core/locator/service-locator.ts'
import { json, list, record, text, withDefault } from '#core/values/index.ts'
import type { ApiClient, CallOptions } from './api-client.ts'

class GraphqlError extends record('GraphqlError', { message: text }) {}

/** What the marketplace answers to an operation. Data may come beside errors. */
class GraphqlResult extends record('GraphqlResult', {
  data: json,
  errors: withDefault(list(GraphqlError), []),
}) {}

/** Runs the GraphQL operations of the marketplace. Every one goes to the network. */
export class GraphqlClient {
  readonly #api: ApiClient

  constructor(api: ApiClient) {
    this.#api = api
  }

  /**
   * The document names its operation and holds no object literals. Fails with an `ApiError` if there is no result. Questions
   * are always repeatable.
   */
  run(
    document: string,
    variables: Readonly<Record<string, unknown>> = {},
    options?: Pick<CallOptions, 'isRepeatable'>,
  ): Promise<GraphqlResult> {
    const [, kind, operationName] = /(query|mutation)\s+(\w+)/.exec(document) ?? []
    // Each object of the result tells its type.
    const query = document.replaceAll(/\{(?!\s*__typename)/g, '{__typename ')
    const isRepeatable = kind === 'query' || options?.isRepeatable
    return this.#api.post('graphql', { operationName, variables, query }, GraphqlResult, { isRepeatable })
  }
}

export const graphqlClient = new Token<GraphqlClient>('GraphqlClient')
