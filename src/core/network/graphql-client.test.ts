import { expect, test } from 'vitest'
import { ApiClient } from './api-client.ts'
import { GraphqlClient } from './graphql-client.ts'

test('an operation asks for the type of every object, and gives data and errors', async () => {
  const bodies: unknown[] = []
  const fetch = async (_: unknown, { body }: RequestInit = {}) => {
    bodies.push(JSON.parse(String(body)))
    return Response.json({ data: null, errors: [{ message: 'Not now', path: ['line'] }] })
  }
  const client = new GraphqlClient(new ApiClient('http://localhost/api/', { fetch }))
  const result = await client.run('query Line($id: ID!) { line(id: $id) { __typename awaiting advisor{id} } }', {
    id: 7,
  })
  expect(bodies).toEqual([
    {
      operationName: 'Line',
      variables: { id: 7 },
      query: 'query Line($id: ID!) {__typename  line(id: $id) { __typename awaiting advisor{__typename id} } }',
    },
  ])
  expect(result).toMatchObject({ data: null, errors: [{ message: 'Not now' }] })
})
