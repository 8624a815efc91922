import back from '@material-symbols/svg-400/rounded/arrow_back.svg?raw'
import forward from '@material-symbols/svg-400/rounded/arrow_forward.svg?raw'
import { useRef } from 'react'
import { IconButton } from '#ui/controls/icon-button.tsx'
import style from './arrow-text-carousel.module.css'
import { scrollTo } from './scroll-to.ts'

/** Short texts, one at a time, between two arrows. */
export function ArrowTextCarousel({ texts }: { texts: readonly string[] }) {
  const pages = useRef<HTMLUListElement>(null)

  const turn = (by: number) => {
    const element = pages.current!
    // From the page that it still leaves while it moves. Browsers round the place where it rests.
    const target = Math.floor(element.scrollLeft / element.clientWidth + 0.01) + by
    if (target < 0 || target >= texts.length) return
    void scrollTo(element, { left: () => target * element.clientWidth }, 200, 'ease-in')
  }

  return (
    <div className={style.row}>
      <IconButton icon={back} label="Previous tip" size={16} onClick={() => turn(-1)} />
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: arrow keys turn the pages */}
      <ul ref={pages} className={style.pages} aria-label="Tips" tabIndex={0}>
        {texts.map((text) => (
          <li key={text}>
            <p>{text}</p>
          </li>
        ))}
      </ul>
      <IconButton icon={forward} label="Next tip" size={16} onClick={() => turn(1)} />
    </div>
  )
}
