import { useState } from 'react'
import { PageDots } from '#ui/controls/page-dots.tsx'
import { State, States } from '#ui/gallery/states.tsx'
import { Carousel } from './carousel.tsx'
import { ExpandableText } from './expandable-text.tsx'
import { ReadingTips } from './reading-tips.tsx'

const reading = 'The moon moves through your sign today, and what was unsaid finds its words. '
const colours = ['var(--surface-mint)', 'var(--beige)', 'var(--surface-purple)']

function Pages({ names, ...rest }: { names: readonly string[]; pageWidth?: string; interval?: number }) {
  const [page, setPage] = useState(0)
  return (
    <>
      <Carousel label={names.join(', ')} page={page} onPage={setPage} {...rest}>
        {names.map((name, i) => (
          <div key={name} style={{ padding: 8 }}>
            <p style={{ padding: '40px 16px', borderRadius: 8, background: colours[i] }}>{name}</p>
          </div>
        ))}
      </Carousel>
      <PageDots count={names.length} current={page} onSelect={setPage} />
    </>
  )
}

export default function TextAndPageStates() {
  return (
    <States>
      <State name="A long text with a button">
        <ExpandableText text={reading.repeat(8)} />
      </State>
      <State name="A long text with a link">
        <ExpandableText text={reading.repeat(5)} isLink />
      </State>
      <State name="A text that fits">
        <ExpandableText text={reading} isLink />
      </State>
      <State name="Tips between arrows" isFull>
        <ReadingTips />
      </State>
      <State name="Pages whose neighbours peek in" isFull>
        <Pages names={['Love', 'Career', 'Health']} pageWidth="85%" />
      </State>
      <State name="Pages that move on by themselves" isFull>
        <Pages names={['Welcome', 'Private', 'Guaranteed']} interval={3000} />
      </State>
    </States>
  )
}
