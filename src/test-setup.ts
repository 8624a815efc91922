import { cleanup, configure } from '@testing-library/react'
import type { Window } from 'happy-dom'
import { afterEach, vi } from 'vitest'
import { DialogStack, wholeApp } from '#ui/dialogs/dialog-stack.ts'

// Test files share one window, and what the app shows above all pages: each test leaves both as they were.
afterEach(() => {
  cleanup()
  document.body.replaceChildren()
  const above = DialogStack.of(wholeApp)
  for (const { id } of above.dialogs) above.remove(id)
  vi.useRealTimers()
  localStorage.clear()
  sessionStorage.clear()
})

// Outside clients send some of their reports late. None leaves the tests.
const { settings } = (window as unknown as Window).happyDOM
settings.fetch.interceptor = { beforeAsyncRequest: async () => new Response(null, { status: 503 }) as never }

// As patient as `expect.poll`.
configure({ asyncUtilTimeout: 20_000 })
