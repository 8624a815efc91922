import check from '@material-symbols/svg-400/rounded/check.svg?raw'
import { type ReactNode, useState } from 'react'
import seal from '#assets/pictures/seal.svg'
import people from '#assets/pictures/welcome.svg'
import guarantee from '#assets/pictures/welcome-guarantee.svg'
import offers from '#assets/pictures/welcome-offers.svg'
import { Icon } from '#ui/controls/icon.tsx'
import { PageDots } from '#ui/controls/page-dots.tsx'
import { Carousel } from '#ui/motion/carousel.tsx'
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

/** Three pages about the marketplace. The next one comes by itself, unless the customer wants things to stand still. */
export function Introduction({ onGuarantee }: { onGuarantee(): void }) {
  const [page, setPage] = useState(0)
  return (
    <div className={style.introduction}>
      <Carousel label="About Vixo" page={page} onPage={setPage} interval={3000} duration={400}>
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
      </Carousel>
      <PageDots count={3} current={page} isStretched />
    </div>
  )
}
