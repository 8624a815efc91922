import { expect, test } from 'vitest'
import { TestClock } from '#core/controller/test-clock.ts'
import { NoConnectionError } from './api-errors.ts'
import { Once } from './once.ts'

/** Whoever does what is asked, but never answers. */
function open(duration: number) {
  const clock = new TestClock()
  const asked: number[] = []
  const once = new Once<number>(clock)
  const change = {
    send: () => {
      asked.push(clock.now())
      return Promise.reject(new NoConnectionError())
    },
    find: async () => asked.findLast((time) => time + duration <= clock.now()),
  }
  return { clock, asked, make: () => once.make('it', change).catch(() => 'failed') }
}

test('what is done a moment after the connection broke is done', async () => {
  const { clock, make } = open(2_000)
  const first = make()
  await clock.advance(3_000)
  expect(await first).toBe(0)
})

test('what is done later still isn’t asked for again', async () => {
  const { clock, asked, make } = open(5_000)
  const both = Promise.all([make(), make()])
  await clock.advance(10_000)
  expect([await both, await make(), asked]).toEqual([['failed', 'failed'], 0, [0]])
})
