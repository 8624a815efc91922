import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { NavigationContext, PageStack, PageStackView, useNavigation } from './index.ts'

const paid = vi.fn()
const Pay = () => (
  <button type="button" onClick={paid}>
    Pay
  </button>
)
function Next() {
  const navigation = useNavigation()
  return (
    <button type="button" onClick={() => navigation.goToLocation('/list/pay')}>
      Next
    </button>
  )
}

test('the second tap of a double tap presses nothing on the page that the first one has brought', async () => {
  vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: true } as MediaQueryList)
  vi.spyOn(performance, 'now').mockReturnValue(1000)
  const routes = {
    list: { path: '/list', load: async () => ({ default: Next }) },
    pay: { path: '/list/pay', load: async () => ({ default: Pay }) },
  }
  const stack = new PageStack(routes, 'list') as unknown as PageStack
  stack.startOver()
  render(
    <NavigationContext value={stack}>
      <PageStackView Bar={() => null} Failure={() => null} />
    </NavigationContext>,
  )
  const tap = (name: string, clientY: number) => {
    const button = screen.getByText(name)
    fireEvent.pointerDown(button, { pointerType: 'touch', clientX: 100, clientY })
    fireEvent.click(button)
  }
  await act(async () => {})
  await act(async () => tap('Next', 500))
  tap('Pay', 510)
  expect(paid).not.toHaveBeenCalled()
  // Elsewhere a quick tap is meant.
  tap('Pay', 200)
  expect(paid).toHaveBeenCalledOnce()
})
