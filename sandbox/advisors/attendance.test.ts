import { expect, test } from 'vitest'
import { systemClock } from '../clock.ts'
import { RealTime } from '../realtime/index.ts'
import { Attendance, states } from './attendance.ts'
import { cast } from './cast.ts'

test('however long advisors come and go, newcomers always find some with an offer', () => {
  let tick = () => {}
  const clock = {
    ...systemClock,
    every: (_: number, run: () => void) => {
      tick = run
      return () => {}
    },
  }
  const advisors = cast(0)
  const attendance = new Attendance(advisors, clock, new RealTime(clock))
  const seen = new Set<string>()
  for (let hour = 0; hour < 24; hour++) {
    for (let second = 0; second < 3600; second++) tick()
    const open = advisors.filter((advisor) => advisor.optedIntoOffers && attendance.isReachable(advisor))
    expect(open.length).toBeGreaterThanOrEqual(45)
    for (const advisor of advisors) seen.add(attendance.stateOf(advisor))
  }
  expect(seen).toEqual(new Set(states))
})
