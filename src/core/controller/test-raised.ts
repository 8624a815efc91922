import { vi } from 'vitest'

/** Errors that would be raised as uncaught ones end up here instead, until the test is over. */
export function catchRaised() {
  const raised: unknown[] = []
  vi.stubGlobal('queueMicrotask', (raise: () => void) => {
    try {
      raise()
    } catch (error) {
      raised.push(error)
    }
  })
  return raised
}
