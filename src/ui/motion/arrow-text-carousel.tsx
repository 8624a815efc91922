import back from '@material-symbols/svg-400/rounded/arrow_back.svg?raw'
import forward from '@material-symbols/svg-400/rounded/arrow_forward.svg?raw'
import { useState } from 'react'
import { TapThrottle } from '#core/timing/index.ts'
import { IconButton } from '#ui/controls/icon-button.tsx'
import style from './arrow-text-carousel.module.css'
import { Carousel } from './carousel.tsx'

const duration = 200

/** Short texts, one at a time, between two arrows. */
export function ArrowTextCarousel({ texts }: { texts: readonly string[] }) {
  const [page, setPage] = useState(0)
  // While a page still moves, another tap leads no further.
  const [throttle] = useState(() => new TapThrottle(duration))
  const turn = (by: number) => {
    if (texts[page + by] !== undefined) throttle.run(() => setPage(page + by))
  }
  return (
    <div className={style.row}>
      <IconButton icon={back} label="Previous tip" size={16} onClick={() => turn(-1)} />
      <Carousel label="Tips" page={page} onPage={setPage} duration={duration} easing="ease-in">
        {texts.map((text) => (
          <p key={text} className={style.text}>
            {text}
          </p>
        ))}
      </Carousel>
      <IconButton icon={forward} label="Next tip" size={16} onClick={() => turn(1)} />
    </div>
  )
}
