import { useRef, useState } from 'react'
import { Button } from '#ui/controls/button.tsx'
import { usePageAbove } from '#ui/gallery/use-page-above.ts'
import { List, type ListHandle } from './list.tsx'

const rowsOf = (from: number, count: number) => Array.from({ length: count }, (_, i) => from + i)
const words = 'A reading that gave me hope and a clear view of what lies ahead. '

const drawRow = (row: number) => (
  <article style={{ padding: 16, borderBottom: '1px solid var(--grey-300)' }}>
    <h2>Row {row}</h2>
    <p>{words.repeat(1 + (Math.abs(row * 7) % 5))}</p>
  </article>
)

/** Rows of differing heights that come and go on both sides. */
export default function LongList() {
  const [rows, setRows] = useState(() => rowsOf(0, 40))
  const [isLoading, setLoading] = useState(false)
  const list = useRef<ListHandle>(null)
  const openPageAbove = usePageAbove()

  const load = () => {
    setLoading(true)
    setTimeout(() => {
      setRows((rows) => [...rows, ...rowsOf(rows.at(-1)! + 1, 40)])
      setLoading(false)
    }, 500)
  }
  const addAbove = () => setRows((rows) => [...rowsOf(rows[0]! - 5, 5), ...rows])
  const refresh = async () => {
    await new Promise((resolve) => setTimeout(resolve, 1000))
    addAbove()
  }

  return (
    <div style={{ display: 'grid', gridTemplateRows: 'auto minmax(0, 1fr)' }}>
      <div style={{ display: 'flex', flexWrap: 'wrap' }}>
        <Button kind="text" onClick={addAbove}>
          Add above
        </Button>
        <Button kind="text" onClick={() => list.current?.scrollToEnd(250)}>
          To the end
        </Button>
        <Button kind="text" onClick={() => list.current?.scrollTo(660, 500)}>
          To 660
        </Button>
        <Button kind="text" onClick={openPageAbove}>
          Cover
        </Button>
      </div>
      <List
        ref={list}
        label="Long list"
        rows={rows}
        rowKey={String}
        header={<p style={{ padding: 16, background: 'var(--beige)' }}>The header scrolls along.</p>}
        more={rows.length < 500 ? { load, isLoading } : undefined}
        onRefresh={refresh}
      >
        {drawRow}
      </List>
    </div>
  )
}
