import { render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ListEnd } from './list-end.tsx'

test('a list whose end has come into sight while the browser was busy loads more', () => {
  let tell = (_: { isIntersecting: boolean }[]) => {}
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      observe() {}
      disconnect() {}
      constructor(told: typeof tell) {
        tell = told
      }
    },
  )
  const load = vi.fn()
  render(<ListEnd more={{ load }} lastRow="the last" />)
  tell([{ isIntersecting: false }, { isIntersecting: true }])
  expect(load).toHaveBeenCalledTimes(1)
})
