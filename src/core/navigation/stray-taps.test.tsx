import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { dropStrayTaps, NavigationContext, PageStack, PageStackView, useNavigation } from './index.ts'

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

let now: number
beforeEach(() => {
  now = 1000
  vi.spyOn(performance, 'now').mockImplementation(() => now)
  return dropStrayTaps()
})

function tap(name: string, clientY: number) {
  const button = screen.getByText(name)
  vi.spyOn(document, 'elementFromPoint').mockReturnValue(button)
  fireEvent.pointerDown(button, { pointerType: 'touch', clientX: 100, clientY })
  fireEvent.click(button)
}

test('the second tap of a double tap presses nothing on the page that the first one has brought', async () => {
  vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: true } as MediaQueryList)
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
  await act(async () => {})
  now += 1000
  await act(async () => tap('Next', 500))
  tap('Pay', 510)
  expect(paid).not.toHaveBeenCalled()
  // Elsewhere a quick tap is meant.
  tap('Pay', 200)
  expect(paid).toHaveBeenCalledOnce()
})

test('nor does it press what has moved under the finger', () => {
  const row = (name: string, onClick: () => void) => (
    <button key={name} type="button" onClick={onClick}>
      {name}
    </button>
  )
  const removed = vi.fn()
  render([row('First', removed), row('Second', removed)])
  tap('First', 500)
  for (let again = 0; again < 3; again++) {
    now += 250
    tap('Second', 500)
  }
  expect(removed).toHaveBeenCalledOnce()
  now += 400
  tap('Second', 500)
  expect(removed).toHaveBeenCalledTimes(2)
})
