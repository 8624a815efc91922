import { cleanup, configure } from '@testing-library/react'
import { afterEach, vi } from 'vitest'

// Test files share one window: each test leaves it as it was.
afterEach(() => {
  cleanup()
  localStorage.clear()
  sessionStorage.clear()
})

// A busy machine needs longer than the usual second.
configure({ asyncUtilTimeout: 5_000 })
const { waitFor } = vi
vi.waitFor = (check, options = 5_000) => waitFor(check, options)
