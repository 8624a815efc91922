import { createRoot } from 'react-dom/client'
import { List } from '#ui/lists/list.tsx'
import type { MeasureCode } from '../bench.ts'
import { frame, scrollToTheEnd } from '../scrolling.ts'

const rowsOf = (from: number, count: number) => Array.from({ length: count }, (_, i) => from + i)

const drawRow = (row: number) => (
  <article style={{ padding: 16 }}>
    <h2>Row {row}</h2>
    <p>{'A reading that gave me hope and a clear view of what lies ahead. '.repeat(1 + (Math.abs(row * 7) % 5))}</p>
    <button type="button">Chat</button>
    <button type="button">Call</button>
  </article>
)

const measureList: MeasureCode = async (screen) => {
  screen.style.cssText = 'display: grid; block-size: 844px; inline-size: 390px'
  const root = createRoot(screen)
  const show = (rows: number[]) =>
    root.render(
      <List label="Rows" rows={rows} rowKey={String}>
        {drawRow}
      </List>,
    )
  show(rowsOf(0, 500))
  for (let i = 0; i < 20; i++) await frame()

  const scroller = screen.querySelector('section')!
  const late = await scrollToTheEnd(scroller)

  scroller.scrollTop = 20_000
  for (let i = 0; i < 20; i++) await frame()
  const middle = () => document.elementFromPoint(195, 422)!.closest('li')!
  const read = middle()
  const place = read.getBoundingClientRect().top
  show(rowsOf(-50, 550))
  for (let i = 0; i < 20; i++) await frame()
  const moved = middle() === read ? Math.abs(read.getBoundingClientRect().top - place) : Number.NaN

  return {
    'Scrolling through 500 rows, frames that came late': late,
    'What the reader looks at, when 50 rows come in above': `moves by ${moved.toFixed(1)} px`,
  }
}

export default measureList
