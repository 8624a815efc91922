import { expect, test } from 'vitest'
import { TestClock } from '#core/controller/test-clock.ts'
import { Debouncer, MarketplaceClock, TapThrottle } from './index.ts'

test('of quick taps the first counts, and none is kept for later', async () => {
  const clock = new TestClock()
  const throttle = new TapThrottle(500, clock)
  const taps: number[] = []
  for (const pause of [0, 100, 399, 1, 600]) {
    await clock.advance(pause)
    throttle.run(() => taps.push(clock.now()))
  }
  const start = clock.now() - 1100
  expect(taps.map((time) => time - start)).toEqual([0, 500, 1100])
})

test('typed text counts once it rests, or at once when flushed, and not after its owner has gone', async () => {
  const clock = new TestClock()
  const debouncer = new Debouncer(1000, clock)
  const searches: string[] = []
  const type = async (text: string) => {
    debouncer.run(() => searches.push(text))
    await clock.advance(200)
  }
  for (const text of ['t', 'ta', 'tar', 'taro', 'tarot']) await type(text)
  await clock.advance(799)
  expect(searches).toEqual([])
  await clock.advance(1)
  expect(searches).toEqual(['tarot'])

  await type('love')
  debouncer.flush()
  debouncer.flush()
  await type('mon')
  debouncer.close()
  await clock.advance(5000)
  expect(searches).toEqual(['tarot', 'love'])
})

test.each([0, 10 * 60_000, -10 * 60_000])(
  'a phone that is %s ms fast tells the right time, also after a slow reply',
  async (fast) => {
    const clock = new TestClock()
    const told = new MarketplaceClock({
      now: () => clock.now() + fast,
      after: () => () => {},
      every: () => () => {},
    })
    const call = async (wayThere: number, wayBack: number) => {
      const hear = told.beginCall()
      await clock.advance(wayThere)
      const date = new Date(clock.now()).toUTCString()
      await clock.advance(wayBack)
      hear(date)
      return Math.abs(told.now() - clock.now())
    }
    expect(await call(100, 100)).toBeLessThan(1500)
    expect(await call(100, 30_000)).toBeLessThan(1500)
    expect(await call(30_000, 100)).toBeLessThan(1500)
  },
)
