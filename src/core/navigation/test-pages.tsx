import type { ReactNode } from 'react'
import { type ConnectivityWatcher, NetworkContext, useNetwork } from '../network/index.ts'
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

interface Props {
  stack: PageStack
  page: Page
  /** There is one, unless the test brings its own. */
  network?: ConnectivityWatcher
  children: ReactNode
}

/** Draws a view as if it stood on one of them. */
export function OnPage({ stack, page, network, children }: Props) {
  const usual = useNetwork()
  return (
    <NetworkContext value={network ?? usual}>
      <NavigationContext value={stack}>
        <PageContext value={page}>{children}</PageContext>
      </NavigationContext>
    </NetworkContext>
  )
}
