import check from '@material-symbols/svg-400/rounded/check.svg?raw'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import seal from '#assets/pictures/seal.svg'
import people from '#assets/pictures/welcome.svg'
import guarantee from '#assets/pictures/welcome-guarantee.svg'
import offers from '#assets/pictures/welcome-offers.svg'
import { useIsInSight } from '#core/controller/index.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { PageDots } from '#ui/controls/page-dots.tsx'
import { scrollTo } from '#ui/motion/scroll-to.ts'
import style from './introduction.module.css'

const Ticked = ({ children }: { children: string }) => (
  <li className={style.ticked}>
    <Icon svg={check} size={20} />
    {children}
  </li>
)

const Slide = ({ picture, title, children }: { picture: string; title: string; children: ReactNode }) => (
  <section className={style.slide}>
    <div className={style.picture}>
      <img src={picture} alt="" />
    </div>
    <div className={style.text}>
      <h1 className={style.title}>{title}</h1>
      {children}
    </div>
  </section>
)

const count = 3

/** Three pages about the marketplace. The next one comes by itself, unless the customer wants things to stand still. */
export function Introduction({ onGuarantee }: { onGuarantee(): void }) {
  const scroller = useRef<HTMLDivElement>(null)
  const [current, setCurrent] = useState(0)
  const isInSight = useIsInSight()

  useEffect(() => {
    const slides = scroller.current!
    const place = () => Math.round(slides.scrollLeft / slides.clientWidth)
    const showNext = () => {
      const next = (place() + 1) % count
      void scrollTo(slides, { left: () => next * slides.clientWidth }, 400)
    }
    let timer = 0
    const wait = () => {
      clearTimeout(timer)
      const mayMove = isInSight && !matchMedia('(prefers-reduced-motion: reduce)').matches
      if (mayMove) timer = window.setTimeout(showNext, 3000)
    }
    const onScroll = () => {
      setCurrent(place())
      wait()
    }
    wait()
    slides.addEventListener('scroll', onScroll, { passive: true })
    return () => {
      clearTimeout(timer)
      slides.removeEventListener('scroll', onScroll)
    }
  }, [isInSight])

  return (
    <div className={style.introduction}>
      <div ref={scroller} className={style.slides}>
        <Slide picture={people} title="Find Answers To Your Biggest Questions">
          <ul>
            <Ticked>Love and relationship</Ticked>
            <Ticked>Life questions</Ticked>
            <Ticked>And much more!</Ticked>
          </ul>
        </Slide>
        <Slide picture={guarantee} title="Get Satisfying Advice Backed By Our Guarantee">
          <button type="button" className={style.guarantee} onClick={onGuarantee}>
            <img src={seal} alt="" />
            {'Learn more about our\nsatisfaction guarantee'}
          </button>
        </Slide>
        <Slide picture={offers} title="Receive Amazing Offers">
          <ul>
            <Ticked>Get your first 5 minutes for just $1</Ticked>
            <Ticked>Free minutes from your advisor</Ticked>
          </ul>
        </Slide>
      </div>
      <PageDots count={count} current={current} isStretched />
    </div>
  )
}
