import { expect, test } from 'vitest'
import { PageStack } from '#core/navigation/index.ts'
import { routes } from './index.ts'

// The page stack's types want each route's own arguments; here every route gets the same.
const stack = new PageStack(routes, 'home') as unknown as {
  top: { name: string; location: string }
  pushNamedRoute(name: string, given: object): unknown
  goToLocation(location: string, given: object): void
}
const given = { params: { searchTopicIdKey: '195' }, query: { isDeepLink: 'true' }, extra: {} }

test('every page is found by its name and by its location', () => {
  for (const name of Object.keys(routes)) {
    stack.pushNamedRoute(name, given)
    expect(stack.top.name).toBe(name)
    const { location } = stack.top
    stack.goToLocation(location, given)
    expect(stack.top).toMatchObject({ name, location })
  }
})
