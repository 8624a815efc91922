import { expect, test, vi } from 'vitest'
import { testPages } from '#core/navigation/test-pages.tsx'
import { tellWhenBack } from './tell-when-back.ts'

const open = (stack: ReturnType<typeof testPages>, name: string) => void stack.pushNamedRoute(name as 'home')

test('a page hears once that the customer is back, whichever pages took each other’s place meanwhile', () => {
  const stack = testPages('list', 'setUp', 'confirmation', 'profile')
  const onDone = vi.fn()
  open(stack, 'setUp')
  tellWhenBack(stack, stack.top, onDone)
  stack.replace(stack.top, 'confirmation' as 'home')
  open(stack, 'profile')
  stack.top.pop()
  expect(onDone).not.toHaveBeenCalled()
  stack.top.pop()
  open(stack, 'profile')
  stack.top.pop()
  expect(onDone).toHaveBeenCalledTimes(1)

  open(stack, 'setUp')
  tellWhenBack(stack, stack.top, onDone)
  stack.startOver()
  expect(onDone).toHaveBeenCalledTimes(1)
})
