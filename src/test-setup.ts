import { cleanup, configure } from '@testing-library/react'
import { afterEach } from 'vitest'

// Test files share one window: each test leaves it as it was.
afterEach(() => {
  cleanup()
  localStorage.clear()
  sessionStorage.clear()
})

// A busy machine needs longer than the usual second.
configure({ asyncUtilTimeout: 5_000 })
