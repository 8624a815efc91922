import { createRoot } from 'react-dom/client'
import { ChatMessageList } from '#features/chat/talk/chat-message-list.tsx'
import type { ChatLine } from '#features/chat/talk/lines.ts'
import type { MeasureCode } from '../bench.ts'
import { frame, scrollToTheEnd } from '../scrolling.ts'

const lineOf = (number: number): ChatLine => ({
  id: String(number),
  isMe: number % 3 === 0,
  body: 'What I see for you is calmer than you think. '.repeat(1 + ((number * 7) % 4)),
  writtenAt: 1_798_700_000_000 + number * 20_000,
  timeToken: null,
  state: number % 3 === 0 ? 'read' : null,
})

const measureChat: MeasureCode = async (screen) => {
  screen.style.cssText = 'display: grid; block-size: 700px; inline-size: 390px'
  const root = createRoot(screen)
  const show = (lines: readonly ChatLine[]) => root.render(<ChatMessageList lines={lines} pictureUrl={null} hasDays />)
  const lines = Array.from({ length: 5000 }, (_, number) => lineOf(number))
  show(lines)
  for (let i = 0; i < 20; i++) await frame()
  const scroller = screen.querySelector('section')!
  const distance = () => scroller.scrollHeight - scroller.clientHeight - scroller.scrollTop
  const start = distance()

  const before = performance.now()
  show([...lines, lineOf(5000)])
  while (!screen.textContent.includes('5000') && distance() > 1) await frame()
  await frame()
  const added = performance.now() - before

  // The new line is brought into sight gently.
  for (let i = 0; i < 60; i++) await frame()
  scroller.scrollTop = scroller.scrollHeight / 2
  for (let i = 0; i < 20; i++) await frame()
  const place = scroller.scrollTop
  const late = await scrollToTheEnd(scroller, place + 30_000)
  return {
    'A chat of 5,000 lines opens at its end': `${start.toFixed()} px away`,
    'Another line in it': `${added.toFixed()} ms`,
    'Scrolling through it, frames that came late': late,
  }
}

export default measureChat
