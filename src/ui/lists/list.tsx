import {
  createContext,
  type FocusEvent,
  memo,
  type ReactElement,
  type ReactNode,
  type Ref,
  use,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import {
  type CustomContainerComponentProps,
  type CustomItemComponentProps,
  Virtualizer,
  type VirtualizerHandle,
} from 'virtua'
import { scrollTo } from '#ui/motion/scroll-to.ts'
import style from './list.module.css'
import { ListEnd, type More } from './list-end.tsx'
import { RefreshableScroller } from './refreshable-scroller.tsx'
import { useEndInSight } from './use-end-in-sight.ts'
import { useHeldPlace } from './use-held-place.ts'

export interface ListHandle {
  /** To a place in px below the top of the header. */
  scrollTo(top: number, duration: number): Promise<void>
  scrollToEnd(duration: number): Promise<void>
}

interface Props<Row> {
  /** What is listed, for screen readers. */
  label: string
  rows: readonly Row[]
  /** In px, where all rows are as high: then only those in sight are drawn at first. */
  rowHeight?: number
  /** What tells a row from all others, also when rows come and go above it. */
  rowKey(row: Row): string | number
  /** Draws a row. Give the same function each time, and only the rows that have changed are drawn again. */
  children(row: Row, index: number): ReactNode
  /** Scrolls away with the rows. */
  header?: ReactNode
  /** Stands in for the rows while there are none. */
  empty?: ReactNode
  /** Follows the last row. */
  footer?: ReactNode
  /** Begins at the end, and stays there while rows come, as conversations do. */
  fromEnd?: boolean
  /** There are more rows to load. */
  more?: More
  /** Pulling the list down calls it. The ring turns until its promise is settled. */
  onRefresh?(): unknown
  className?: string
  ref?: Ref<ListHandle>
}

/**
 * The app's one list. It scrolls by itself, draws only the rows near those in sight, which may differ in height, and
 * holds what the reader looks at in place when rows come in above it.
 */
export function List<Row>({
  label,
  rows,
  rowHeight,
  rowKey,
  children,
  header,
  empty,
  footer,
  fromEnd,
  more,
  onRefresh,
  className,
  ref,
}: Props<Row>) {
  const top = useRef<HTMLDivElement>(null)
  const virtualizer = useRef<VirtualizerHandle>(null)
  const [topHeight, setTopHeight] = useState(0)
  const lastTopHeight = useRef<number>(undefined)
  const [focused, setFocused] = useState<string | number>()

  // The rows' heights are kept from the end instead of the start where rows have come in front. At the very top new rows
  // come into sight instead.
  const [last, setLast] = useState({ rows, isShift: false })
  if (last.rows !== rows) {
    const isAway = fromEnd || (!rowHeight && !!virtualizer.current?.scrollOffset)
    setLast({ rows, isShift: isAway && hasNewStart(last.rows, rows, rowKey) })
  }

  useHeldPlace(top, rows, rowKey, rowHeight)
  useEndInSight(virtualizer, top, rows.length, fromEnd)

  useImperativeHandle(ref, () => {
    const scroller = top.current!.parentElement!
    return {
      scrollTo: (top, duration) => scrollTo(scroller, { top: () => top }, duration),
      scrollToEnd: async (duration) => {
        await scrollTo(scroller, { top: () => scroller.scrollHeight - scroller.clientHeight }, duration)
        // The last rows may have got their true heights only now.
        virtualizer.current?.scrollTo(scroller.scrollHeight)
      },
    }
  }, [])

  const measureTop = (element: HTMLDivElement) => {
    top.current = element
    const observer = new ResizeObserver(() => {
      // A covered page has no heights.
      if (!element.offsetParent) return
      const scroller = element.parentElement!
      const before = lastTopHeight.current
      lastTopHeight.current = element.offsetHeight
      // Browsers leave it to the list to hold its rows in place.
      if (before !== undefined && scroller.scrollTop > before) scroller.scrollTop += element.offsetHeight - before
      setTopHeight(element.offsetHeight)
    })
    observer.observe(element)
    return () => observer.disconnect()
  }

  const keepFocused = ({ target }: FocusEvent) => {
    const position = target.closest('[aria-posinset]')?.getAttribute('aria-posinset')
    const row = rows[Number(position) - 1]
    setFocused(position && row !== undefined ? rowKey(row) : undefined)
  }
  const focusedAt = focused === undefined ? -1 : rows.findIndex((row) => rowKey(row) === focused)

  // Scrolling asks for the rows in sight with every frame, and takes the same view for the same row.
  const views: ReactElement[] = []

  return (
    <RefreshableScroller label={label} onRefresh={onRefresh} className={className} onFocus={keepFocused}>
      <div ref={measureTop} className={style.header}>
        {header}
      </div>
      {rows.length === 0 && empty && <div className={style.empty}>{empty}</div>}
      <CountContext value={more ? -1 : rows.length}>
        <Virtualizer
          ref={virtualizer}
          data={rows}
          itemSize={rowHeight}
          shift={last.isShift}
          startMargin={topHeight}
          keepMounted={focusedAt < 0 ? undefined : [focusedAt]}
          as={Rows}
          item={Item}
        >
          {(row, index) => {
            const view = views[index] ?? <RowView key={rowKey(row)} row={row} index={index} draw={children} />
            views[index] = view
            return view
          }}
        </Virtualizer>
      </CountContext>
      {footer && <div className={style.footer}>{footer}</div>}
      {more && <ListEnd more={more} lastRow={rows.length ? rowKey(rows.at(-1)!) : undefined} />}
    </RefreshableScroller>
  )
}

/** Whether the old first row is still there, below new ones, and the end is the same. */
function hasNewStart<Row>(before: readonly Row[], after: readonly Row[], rowKey: (row: Row) => string | number) {
  if (!before.length || after.length <= before.length) return false
  const isSame = (a: Row, b: Row) => rowKey(a) === rowKey(b)
  return isSame(before[0]!, after[after.length - before.length]!) && isSame(before.at(-1)!, after.at(-1)!)
}

interface RowProps<Row> {
  row: Row
  index: number
  draw(row: Row, index: number): ReactNode
}

/** Scrolling draws no row again. */
const RowView = memo(({ row, index, draw }: RowProps<unknown>) => draw(row, index)) as <Row>(
  props: RowProps<Row>,
) => ReactNode

/** How many rows there are in all, -1 while nobody knows. */
const CountContext = createContext(-1)

/** Answers presses also in the moment after scrolling, when it would drop them by itself. */
const Rows = ({ style, ...rest }: CustomContainerComponentProps) => (
  <ul {...rest} style={{ ...style, pointerEvents: undefined }} />
)
const Item = ({ index, ...rest }: CustomItemComponentProps) => (
  <li {...rest} aria-posinset={index + 1} aria-setsize={use(CountContext)} />
)
