import { beforeEach, expect, test } from 'vitest'
import { type PageOfRows, Pager } from './pager.ts'

interface Letter {
  id: number
  text?: string
}

/** What the marketplace has, and its replies in the order in which they were asked for. */
let letters: readonly Letter[]
let replies: { send(): void; fail(): void }[]
let pager: Pager<Letter>

const makePager = (count: (rows: readonly Letter[]) => object) => {
  return new Pager<Letter>(
    (pageNumber, limit) => {
      const start = pageNumber === 1 ? 0 : (pageNumber - 1) * 3
      const page: PageOfRows<Letter> = { rows: letters.slice(start, start + limit), ...count(letters) }
      return new Promise((resolve, reject) => {
        replies.push({ send: () => resolve(page), fail: () => reject(new Error('lost')) })
      })
    },
    ({ id }) => id,
    3,
  )
}

beforeEach(() => {
  letters = Array.from({ length: 7 }, (_, i) => ({ id: i + 1 }))
  replies = []
  pager = makePager(({ length }) => ({ totalCount: length }))
})

const ids = () => pager.rows.map(({ id }) => id)
const answered = (load: Promise<boolean>) => {
  replies.at(-1)!.send()
  return load
}
const change = (id: number, text: string) =>
  pager.edit((rows) => rows.map((row) => (row.id === id ? { ...row, text } : row)))
const remove = (gone: number) => {
  letters = letters.filter(({ id }) => id !== gone)
  pager.edit((rows) => rows.filter(({ id }) => id !== gone))
}

test.each([
  ['the count of all', ({ length }: readonly Letter[]) => ({ totalCount: length })],
  ['no count', () => ({})],
])('pages follow each other until the last one, with %s', async (_, count) => {
  pager = makePager(count)
  letters = letters.slice(0, 6)
  await answered(pager.reload())
  expect([ids(), pager.hasMore]).toEqual([[1, 2, 3], true])
  // Somebody new has come in, so the last one of the first page is also the first one of the second.
  letters = [{ id: 9 }, ...letters.slice(0, 5)]
  await answered(pager.loadMore())
  expect(ids()).toEqual([1, 2, 3, 4, 5])
  if (pager.hasMore) await answered(pager.loadMore())
  expect([ids(), pager.hasMore, pager.count]).toEqual([[1, 2, 3, 4, 5], false, 2])
  await answered(pager.reload())
  expect(ids()).toEqual([9, 1, 2, 3, 4, 5])
})

test('a reply undoes no change that came while it was on its way', async () => {
  await answered(pager.reload())
  for (const load of [() => pager.reload(), () => pager.loadMore()]) {
    const loading = load()
    change(1, 'read')
    change(4, 'read')
    await answered(loading)
  }
  expect(pager.rows.filter(({ text }) => text === 'read').map(({ id }) => id)).toEqual([1, 4])
})

test('nobody is missed after rows were taken out, also while a page was on its way', async () => {
  const loading = pager.reload()
  remove(2)
  await answered(loading)
  expect(ids()).toEqual([1, 3])
  await answered(pager.loadMore())
  expect(ids()).toEqual([1, 3, 4, 5, 6, 7])
})

test('whoever comes back loads the later pages only if rows have come or gone', async () => {
  await answered(pager.reload())
  await answered(pager.loadMore())
  const asked = replies.length
  letters = letters.map(({ id }) => ({ id, text: 'read' }))
  await answered(pager.catchUp())
  expect([ids(), pager.hasMore, replies.length - asked]).toEqual([[1, 2, 3, 4, 5, 6], true, 1])
  expect(pager.rows.filter(({ text }) => text).map(({ id }) => id)).toEqual([1, 2, 3])

  letters = [{ id: 9 }, ...letters]
  const back = pager.catchUp()
  replies.at(-1)!.send()
  await expect.poll(() => replies.length - asked).toBe(3)
  expect([await answered(back), ids()]).toEqual([true, [9, 1, 2, 3, 4, 5]])
})

test.each(['reload', 'catchUp'] as const)(
  'whoever scrolls on during a %s still gets what it was to bring',
  async (load) => {
    await answered(pager.reload())
    letters = letters.map(({ id }) => ({ id, text: 'read' }))
    const back = pager[load]()
    const more = pager.loadMore()
    for (const { send } of replies) send()
    expect(await Promise.all([back, more])).toEqual([false, true])
    expect([ids(), pager.count]).toEqual([[1, 2, 3, 4, 5, 6], 2])
    expect(pager.rows.every(({ text }) => text)).toBe(true)
  },
)

test('only the newest load counts, whatever becomes of the others', async () => {
  const loads = [pager.reload(), pager.reload(), pager.reload()]
  replies[2]!.send()
  replies[1]!.fail()
  replies[0]!.send()
  expect(await Promise.all(loads)).toEqual([false, false, true])

  const more = pager.loadMore()
  replies.at(-1)!.fail()
  await expect(more).rejects.toThrow('lost')
  expect([ids(), pager.count]).toEqual([[1, 2, 3], 1])
  const late = pager.reload()
  pager.clear()
  expect([await answered(late), ids()]).toEqual([false, []])
})
