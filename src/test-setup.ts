import { cleanup, configure } from '@testing-library/react'
import type { Window } from 'happy-dom'
import { afterEach, vi } from 'vitest'

// Test files share one window: each test leaves it as it was.
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  localStorage.clear()
  sessionStorage.clear()
})

// Outside clients send some of their reports late. None leaves the tests.
const { settings } = (window as unknown as Window).happyDOM
settings.fetch.interceptor = { beforeAsyncRequest: async () => new Response(null, { status: 503 }) as never }

// As patient as `expect.poll`.
configure({ asyncUtilTimeout: 20_000 })
