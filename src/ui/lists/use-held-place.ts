import { type RefObject, useLayoutEffect, useRef } from 'react'

/**
 * Rows that come or go above the reader leave those in sight where they are. While the header is in sight, new ones come
 * into sight instead. Without a `rowHeight`, which all rows have to share, it does nothing.
 */
export function useHeldPlace<Row>(
  header: RefObject<HTMLElement | null>,
  rows: readonly Row[],
  rowKey: (row: Row) => string | number,
  rowHeight: number | undefined,
) {
  const drawn = useRef(rows)
  useLayoutEffect(() => {
    const before = drawn.current
    drawn.current = rows
    if (before === rows || before.length === 0 || !rowHeight) return
    const { offsetHeight, parentElement } = header.current!
    const scroller = parentElement!
    const way = scroller.scrollTop - offsetHeight
    if (way <= 0) return

    const places = new Map(rows.map((row, index) => [rowKey(row), index]))
    const first = Math.floor(way / rowHeight)
    const moves = before
      .slice(first, first + Math.ceil(scroller.clientHeight / rowHeight))
      .map((row, index) => (places.get(rowKey(row)) ?? Number.NaN) - first - index)
      .filter((move) => !Number.isNaN(move))
    // A row may have changed its place among the others: those that stayed together tell how far they have moved.
    const least = moves.toSorted((a, b) => Math.abs(a) - Math.abs(b))[0]
    if (least) scroller.scrollTop += least * rowHeight
  }, [header, rows, rowKey, rowHeight])
}
