import type { ReactNode } from 'react'
import { NavigationContext, PageContext } from './hooks.ts'
import type { Page } from './page.ts'
import { PageStack } from './page-stack.ts'

/** Pages with these names. The first one is open, and none draws a screen: the test looks at single views. */
export function testPages(...names: string[]): PageStack {
  const load = () => Promise.reject(new Error('no screen is drawn here'))
  const routes = Object.fromEntries(names.map((name) => [name, { path: `/${name}`, load }]))
  const stack = new PageStack(routes, names[0]!) as unknown as PageStack
  stack.startOver()
  return stack
}

/** Draws a view as if it stood on one of them. */
export const OnPage = ({ stack, page, children }: { stack: PageStack; page: Page; children: ReactNode }) => (
  <NavigationContext value={stack}>
    <PageContext value={page}>{children}</PageContext>
  </NavigationContext>
)
