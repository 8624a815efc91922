import { expect, test } from 'vitest'
import { TestClock } from '#core/controller/test-clock.ts'
import { NoConnectionError, UnconfirmedError } from './api-errors.ts'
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
  return { clock, asked, make: () => once.make('it', change).catch((error) => error), follow: () => once.follow('it') }
}

test('what is done a moment after the connection broke is done', async () => {
  const { clock, make, follow } = open(2_000)
  const first = make()
  await clock.advance(3_000)
  expect([await first, follow()]).toEqual([0, undefined])
})

test('nobody waits for an answer that is lost once it can be seen that all is done', async () => {
  const clock = new TestClock()
  let isDone = false
  const outcome = new Once<string>(clock).make('it', {
    send: () => {
      isDone = true
      return new Promise(() => {})
    },
    find: async () => (isDone ? 'done' : undefined),
  })
  await clock.advance(10_000)
  expect(await outcome).toBe('done')
})

test('as long as it may still be done, nobody says that it has failed, and nothing is sent again', async () => {
  const { clock, asked, make } = open(20_000)
  const both = Promise.all([make(), make()])
  await clock.advance(3_000)
  expect(await both).toEqual([expect.any(UnconfirmedError), expect.any(UnconfirmedError)])
  const again = make()
  await clock.advance(20_000)
  expect([await again, asked]).toEqual([0, [0]])
})

test('what can’t have been done any more has failed, and is sent anew', async () => {
  const { clock, asked, make, follow } = open(Number.POSITIVE_INFINITY)
  void make()
  await clock.advance(30_000)
  await expect(follow()).rejects.toBeInstanceOf(NoConnectionError)
  void make()
  await clock.advance(0)
  expect(asked).toEqual([0, 30_000])
})
