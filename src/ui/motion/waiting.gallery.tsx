import { useState } from 'react'
import { Button } from '#ui/controls/button.tsx'
import { LikeButton } from '#ui/controls/like-button.tsx'
import { Ribbon } from '#ui/controls/ribbon.tsx'
import { State, States } from '#ui/gallery/states.tsx'
import { AnimatedReveal } from './animated-reveal.tsx'
import { CallAnimation } from './call-animation.tsx'
import { ConnectingCountdown } from './connecting-countdown.tsx'
import { CountdownButton } from './countdown-button.tsx'
import { ShimmerLoading } from './shimmer-loading.tsx'
import { TypingDots } from './typing-dots.tsx'

const Placeholder = () => (
  <div style={{ display: 'grid', gap: 8, padding: 16 }}>
    {[60, 120, 120].map((height, i) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: they are all the same
      <div key={i} style={{ height, borderRadius: 8, background: 'var(--grey-300)' }} />
    ))}
  </div>
)

export default function WaitingStates() {
  const [isLiked, setLiked] = useState(false)
  const [isOpen, setOpen] = useState(true)
  const [outcome, setOutcome] = useState('')
  return (
    <States>
      <State name="Countdown buttons">
        <CountdownButton
          label="Begin Chat in"
          seconds={5}
          onDone={(isTimeUp) => setOutcome(isTimeUp ? 'Time is up' : 'Tapped')}
        />
        <CountdownButton label="End Chat" seconds={60} kind="outlined" onDone={() => setOutcome('Ended')} />
        <p role="status">{outcome}</p>
      </State>
      <State name="Connecting">
        <CallAnimation />
      </State>
      <State name="Connecting, with the time that is left">
        <div style={{ width: 200 }}>
          <ConnectingCountdown seconds={90} onCountdownEnd={() => setOutcome('A minute')} onTimeout={() => {}} />
        </div>
      </State>
      <State name="Somebody types">
        <TypingDots label="Chloe is typing" />
      </State>
      <State name="Hearts">
        <LikeButton isLiked={isLiked} onToggle={setLiked} />
        <LikeButton isLiked onToggle={() => {}} />
      </State>
      <State name="Ribbon">
        <Ribbon>3 free minutes</Ribbon>
      </State>
      <State name="Opens and closes">
        <Button onClick={() => setOpen(!isOpen)}>{isOpen ? 'Close' : 'Open'}</Button>
        <AnimatedReveal isVisible={isOpen}>
          <p style={{ padding: 16, background: 'var(--surface-mint)' }}>What lies within.</p>
        </AnimatedReveal>
      </State>
      <State name="Loading" isFull>
        <ShimmerLoading isLoading>
          <Placeholder />
        </ShimmerLoading>
      </State>
    </States>
  )
}
