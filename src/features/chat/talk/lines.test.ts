import { expect, test } from 'vitest'
import { type ChatLine, pastLines, rowMaker, withAllRead, withLine, withState } from './lines.ts'

const at = (time: string) => new Date(`2026-12-31T${time}`).getTime()
const line = (id: string, more: Partial<ChatLine> = {}): ChatLine => ({
  ...{ id, isMe: true, body: id, writtenAt: at('21:05:00'), timeToken: null, state: 'send' },
  ...more,
})
const idsOf = (lines: readonly ChatLine[]) => lines.map(({ id }) => id).join('')

test('a line that was missed goes back to where it belongs, all others stay as they came', () => {
  let lines = [line('a', { timeToken: 10n }), line('b', { timeToken: 30n })]
  lines = [...withLine(lines, line('c', { timeToken: 20n, writtenAt: 0 }))]
  lines = [...withLine(lines, line('d'))]
  expect(idsOf(withLine(lines, line('e', { timeToken: 25n })))).toBe('acbde')
})

test('states only move on, each at its own line', () => {
  let lines: readonly ChatLine[] = [line('a'), line('b')]
  for (const state of ['fail', 'received', 'read', 'received', 'fail'] as const)
    lines = withState(lines, ({ id }) => id === 'a', state, 5n)
  expect(lines).toMatchObject([{ state: 'read', timeToken: 5n }, { state: 'send' }])
  lines = withAllRead([line('a', { state: 'fail' }), line('b', { state: 'received' }), line('c')])
  expect(lines.map(({ state }) => state)).toEqual(['fail', 'read', 'send'])
})

test('days and times stand where they help, and rows that stay the same are the same', () => {
  const rowsOf = rowMaker(true)
  const lines = [
    line('a', { writtenAt: at('21:05:00') - 86_400_000 }),
    line('b', { isMe: false, writtenAt: at('21:05:10') }),
    line('c', { isMe: false, writtenAt: at('21:05:50') }),
    line('d', { writtenAt: at('21:05:55') }),
  ]
  const rows = rowsOf(lines, at('23:00:00'))
  expect(rows).toMatchObject([
    { day: '12/30/2026', time: '9:05 PM' },
    { day: 'today', time: null },
    { day: null, time: '9:05 PM' },
    { day: null, time: '9:05 PM' },
  ])
  const next = rowsOf([...lines, line('e', { writtenAt: at('21:05:58') })], at('23:00:00'))
  expect(next.map((row, index) => row === rows[index])).toEqual([true, true, true, false, false])
})

test('what a transcript quotes is text, and an unreadable time hides no line', () => {
  const message = { from: 'Mira', to: 'Clara', toId: 2, fromId: 1 }
  const lines = pastLines(
    [
      { ...message, message: 'Tea &amp; <b>cake</b> &#39;now&#39;', timestamp: '2026-12-31T09:05:00' },
      { ...message, message: 'Yes', timestamp: 'soon' },
    ] as never,
    2,
    '7',
  )
  expect(lines).toMatchObject([{ body: "Tea & <b>cake</b> 'now'", isMe: false, state: null }, { body: 'Yes' }])
})
