import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { analytics } from '#core/analytics/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { OnPage, testPages } from '#core/navigation/test-pages.tsx'
import VideoPlayerScreen from './video-player-screen.tsx'

let reported: [string, Record<string, unknown>?][]

beforeEach(() => {
  vi.useFakeTimers()
  reported = []
  const trackEvent = (...event: (typeof reported)[number]) => void reported.push(event)
  services.load((services) => services.lazySingleton(analytics, () => ({ trackEvent })))
})

function openVideo() {
  const stack = testPages('home', 'VideoPlayerScreen')
  const properties = { screen: 'Advisor Detail Page', listingId: 7, advisorId: 9, videoUrl: '/luz.mp4' }
  const extra = { videoPlayerScreenVideoUrlKey: '/luz.mp4', videoPlayerPropertiesKey: properties }
  void stack.pushNamedRoute('VideoPlayerScreen', { extra })
  const { container } = render(
    <OnPage stack={stack} page={stack.top}>
      <VideoPlayerScreen />
    </OnPage>,
  )
  return { stack, video: container.querySelector('video')! }
}

test('the reports tell that a video played, was watched, and how far, in whole seconds', async () => {
  const { stack, video } = openVideo()
  Object.defineProperties(video, {
    readyState: { value: 1 },
    duration: { value: 95.7 },
    currentTime: { value: 12.9 },
    play: { value: async () => {} },
  })
  fireEvent.loadedMetadata(video)
  fireEvent.ended(video)
  await vi.advanceTimersByTimeAsync(10_000)
  await act(() => stack.back())
  expect(stack.top.name).toBe('home')

  const video7 = { screen: 'Advisor Detail Page', platform: { properties: '' }, listing_id: 7, advisor_id: 9 }
  expect(reported).toEqual([
    ['Video Played', { ...video7, video_duration: 95 }],
    ['Video Watched', { ...video7, video_duration: 95 }],
    ['Video Exited ', { ...video7, video_duration: 95, watch_duration: 12 }],
  ])
})

test('a video that needs more than eight seconds is unavailable, and nothing is reported', async () => {
  const { stack } = openVideo()
  await act(() => vi.advanceTimersByTimeAsync(7_999))
  expect(screen.queryByText('Video Unavailable')).toBeNull()
  await act(() => vi.advanceTimersByTimeAsync(1))
  expect(screen.getByText('Video Unavailable')).toBeTruthy()
  await act(async () => fireEvent.click(screen.getByText('Go back')))
  expect(stack.top.name).toBe('home')
  expect(reported).toEqual([])
})
