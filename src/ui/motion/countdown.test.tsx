import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { ConnectingCountdown } from './connecting-countdown.tsx'
import { CountdownButton } from './countdown-button.tsx'

beforeEach(() => void vi.useFakeTimers())

const pass = (seconds: number) => act(() => vi.advanceTimersByTimeAsync(seconds * 1000))

/** Time passes, yet no timer runs, until the app is back. */
const sleep = (seconds: number) => {
  vi.setSystemTime(Date.now() + seconds * 1000)
  act(() => void document.dispatchEvent(new Event('visibilitychange')))
}

const label = () => screen.getByRole('button').textContent

test('a countdown button shows every second and acts once, whatever comes first', async () => {
  const done = vi.fn()
  const { unmount } = render(<CountdownButton label="Begin Chat in" seconds={5} onDone={done} />)
  const labels = [label()]
  for (let i = 0; i < 5; i++) {
    await pass(1)
    labels.push(label())
  }
  expect(labels).toEqual([5, 4, 3, 2, 1, 0].map((left) => `Begin Chat in ${left}`))
  expect(done).not.toHaveBeenCalled()
  await pass(1)
  fireEvent.click(screen.getByRole('button'))
  await pass(10)
  expect(done.mock.calls).toEqual([[true]])
  unmount()

  done.mockClear()
  render(<CountdownButton label="End Chat" kind="outlined" seconds={60} onDone={done} />)
  await pass(1)
  expect(label()).toBe('End Chat (59)')
  fireEvent.click(screen.getByRole('button'))
  fireEvent.click(screen.getByRole('button'))
  await pass(100)
  expect(done.mock.calls).toEqual([[false]])
})

test('time that the phone sleeps counts, and what it ended ends at the return', async () => {
  const done = vi.fn()
  render(<CountdownButton label="End Chat" seconds={60} onDone={done} />)
  sleep(40)
  expect(label()).toBe('End Chat 20')
  sleep(40)
  expect(done.mock.calls).toEqual([[true]])
})

test.each([
  { seconds: 90, wait: 30 },
  { seconds: 20, wait: 0 },
])('a wait of $seconds seconds ends $wait seconds after its first minute', async ({ seconds, wait }) => {
  const happened: string[] = []
  render(
    <ConnectingCountdown
      seconds={seconds}
      onCountdownEnd={() => happened.push('minute')}
      onTimeout={() => happened.push('timeout')}
    />,
  )
  await pass(59)
  expect(happened).toEqual([])
  await pass(1)
  if (wait) {
    expect(happened).toEqual(['minute'])
    await pass(wait)
  }
  expect(happened).toEqual(['minute', 'timeout'])
})
