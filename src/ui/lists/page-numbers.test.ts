import { expect, test } from 'vitest'
import { placeOf } from './page-numbers.tsx'

test.each([
  { totalCount: 0, pageIndex: 1, pages: [], highBound: 0 },
  { totalCount: 12, pageIndex: 3, pages: [1, 2, 3], highBound: 12 },
  { totalCount: 26, pageIndex: 1, pages: [1, 2, 3, 4, 5], highBound: 5 },
  { totalCount: 30, pageIndex: 2, pages: [1, 2, 3, 4, 5], highBound: 10 },
  { totalCount: 40, pageIndex: 4, pages: [2, 3, 4, 5, 6], highBound: 20 },
  { totalCount: 40, pageIndex: 8, pages: [4, 5, 6, 7, 8], highBound: 40 },
])('page $pageIndex of $totalCount rows stands among $pages', ({ totalCount, pageIndex, pages, highBound }) => {
  expect(placeOf({ totalCount, pageIndex, pageSize: 5, hasNextPage: true })).toMatchObject({ pages, highBound })
})
