import { expect, test } from 'vitest'
import { kindOf, type Of } from '#core/values/index.ts'

/** Reads JSON as a service sends it and expects the very same, in its order, when it is written back. */
export function testRoundTrips(cases: Record<string, readonly [type: Of<unknown>, json: unknown]>) {
  test.each(Object.entries(cases))('%s: read and written back', (_, [type, json]) => {
    const kind = kindOf(type)
    const value = kind.read(json)
    expect(JSON.stringify(kind.write(value), null, 1)).toBe(JSON.stringify(json, null, 1))
  })
}
