import { renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { useHeldPlace } from './use-held-place.ts'

const rows = ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h']
const keyOf = (row: string) => row

test.each([
  ['two come above the reader', ['x', 'a', 'y', ...rows.slice(1)], 450, 650],
  ['one above the reader goes', rows.slice(1), 450, 350],
  ['the first in sight moves to the end', [...rows.filter((row) => row !== 'e'), 'e'], 450, 350],
  ['all others come', ['x', 'y', 'z'], 450, 450],
  ['one comes while the header is in sight', ['x', ...rows], 40, 40],
])('when %s, the others in sight stay where they are', (_, after, scrollTop, expected) => {
  const scroller = { scrollTop, clientHeight: 300 }
  const header = { current: { offsetHeight: 50, parentElement: scroller } as unknown as HTMLElement }
  const { rerender } = renderHook(({ rows }) => useHeldPlace(header, rows, keyOf, 100), { initialProps: { rows } })
  rerender({ rows: after })
  expect(scroller.scrollTop).toBe(expected)
})
