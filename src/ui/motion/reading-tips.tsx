import { ArrowTextCarousel } from './arrow-text-carousel.tsx'
import style from './reading-tips.module.css'

const tips = ['Find a quiet place free of distractions', 'Keep an open mind', 'Ask specific questions']

/** For customers whose advisor is about to come. */
export const ReadingTips = () => (
  <>
    <h2 className={style.title}>Tips For Your Reading</h2>
    <ArrowTextCarousel texts={tips} />
  </>
)
