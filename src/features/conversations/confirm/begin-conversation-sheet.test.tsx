import { act, render } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { BeginConversationSheet } from './begin-conversation-sheet.tsx'

const onBegin = vi.fn()
const onCancel = vi.fn()
beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  render(<BeginConversationSheet kind="Chat" onBegin={onBegin} onCancel={onCancel} />)
})
const pass = (seconds: number) => act(() => vi.advanceTimersByTimeAsync(seconds * 1000))

test('a conversation begins by itself for a customer who stays', async () => {
  await pass(6)
  expect(onBegin).toHaveBeenCalledTimes(1)
  expect(onCancel).not.toHaveBeenCalled()
})

test.each([
  ['leaves the app', () => document.dispatchEvent(new Event('visibilitychange'))],
  ['has a phone that fell asleep at once', () => vi.setSystemTime(Date.now() + 3600_000)],
])('none begins for one who %s', async (_, leave) => {
  act(() => void leave())
  await pass(1)
  expect(onCancel).toHaveBeenCalled()
  expect(onBegin).not.toHaveBeenCalled()
})
