import { renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { AreBannersAwaited, useSettled } from './with-banners.tsx'

test('a banner that comes too late moves nothing, and one that is there may say something else', () => {
  let isAwaited = true
  const { result, rerender } = renderHook((words: string | null) => useSettled(words), {
    initialProps: null as string | null,
    wrapper: ({ children }) => <AreBannersAwaited value={isAwaited}>{children}</AreBannersAwaited>,
  })
  const say = (words: string | null) => {
    rerender(words)
    return result.current
  }
  expect(say('in time')).toBe('in time')
  isAwaited = false
  expect([say('in time'), say('other words'), say(null)]).toEqual(['in time', 'other words', 'in time'])
  isAwaited = true
  expect(say(null)).toBeNull()
  isAwaited = false
  expect([say(null), say('too late')]).toEqual([null, null])
})
