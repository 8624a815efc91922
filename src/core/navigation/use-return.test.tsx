import { act, render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { NetworkContext } from '../network/index.ts'
import { TestMarketplace } from '../network/test-marketplace.ts'
import { NavigationContext, PageStack, PageStackView, useReturn } from './index.ts'

const catchUp = vi.fn()
function List() {
  useReturn(catchUp)
  return null
}

test('a page catches up after one above it, after another app and after a lost network, and not while it is covered', async () => {
  vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: true } as MediaQueryList)
  const routes = {
    list: { path: '/list', load: async () => ({ default: List }) },
    profile: { path: '/list/profile', load: async () => ({ default: () => null }) },
  }
  const stack = new PageStack(routes, 'list') as unknown as PageStack
  stack.startOver()
  const market = new TestMarketplace()
  await market.connectivity.start()
  const loseNetwork = async (next: 'mobile' | 'wifi') => {
    market.control.isOffline = true
    market.phone.connectivity.happen(next)
    await expect.poll(() => market.connectivity.isOffline).toBe(true)
    market.control.isOffline = false
    await act(() => market.clock.advance(2_000))
  }
  render(
    <NetworkContext value={market.connectivity}>
      <NavigationContext value={stack}>
        <PageStackView Bar={() => null} Failure={() => null} />
      </NavigationContext>
    </NetworkContext>,
  )
  await act(async () => {})
  expect(catchUp).not.toHaveBeenCalled()

  await loseNetwork('mobile')
  expect(catchUp).toHaveBeenCalledTimes(1)
  act(() => void document.dispatchEvent(new Event('visibilitychange')))
  expect(catchUp).toHaveBeenCalledTimes(2)

  act(() => stack.goToLocation('/list/profile'))
  await loseNetwork('wifi')
  expect(catchUp).toHaveBeenCalledTimes(2)
  act(() => stack.top.pop())
  expect(catchUp).toHaveBeenCalledTimes(3)
})
