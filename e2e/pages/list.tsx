import { useState } from 'react'
import { type Page, type PageStack, useBackHandler, useNavigation, usePage } from '#core/navigation/index.ts'
import type { routes } from './pages.tsx'

export default function List() {
  const stack = useNavigation() as unknown as PageStack<typeof routes>
  const page: Page = usePage()
  const number = Number(page.params.number ?? 0)
  const [answer, setAnswer] = useState('')
  const [isLocked, setLocked] = useState(false)
  useBackHandler(() => false, isLocked)

  const openNext = async () =>
    setAnswer(`${await stack.pushNamedRoute('list', { params: { number: `${number + 1}` } })}`)
  return (
    <main style={{ overflowY: 'auto' }}>
      <h1>List {number}</h1>
      <output>{answer}</output>
      {Array.from({ length: 100 }, (_, row) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows never change
        <p key={row}>
          Row {row} <button onClick={openNext}>Open</button>
          <button onClick={() => page.pop(`row ${row} of list ${number}`)}>Choose</button>
          <button onClick={() => void stack.pushNamedRoute('note', { extra: () => {} })}>Note</button>
          <button onClick={() => setLocked(!isLocked)}>{isLocked ? 'Unlock' : 'Lock'}</button>
        </p>
      ))}
    </main>
  )
}
