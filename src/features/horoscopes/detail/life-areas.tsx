import { useRef, useState } from 'react'
import { usePage } from '#core/navigation/index.ts'
import { type Horoscope, HoroscopeCategory } from '#data/models/horoscopes.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import { PageDots } from '#ui/controls/page-dots.tsx'
import { openSheet } from '#ui/dialogs/index.ts'
import { Carousel } from '#ui/motion/carousel.tsx'
import { useIsCut } from '#ui/motion/use-is-cut.ts'
import { feedPreview, feedText } from '../feed/feed-text.ts'
import { categoryIcons } from './categories.ts'
import style from './life-areas.module.css'

interface AreaProps {
  category: HoroscopeCategory
  dateText: string
}

interface Props extends Pick<AreaProps, 'dateText'> {
  areas: ReturnType<typeof lifeAreasOf>
  /** A text doesn't fit, and the customer wants all of it. */
  onReadMore(category: HoroscopeCategory): void
}

const shown = ['love', 'career', 'health'] as const

/** What a horoscope says on love, career and health, as far as it does. The feed may know other areas of life. */
export const lifeAreasOf = ({ moreHoroscopes }: Horoscope) =>
  shown.flatMap((category) => {
    const found = moreHoroscopes?.find((horoscope) => horoscope.category.toLowerCase() === category)
    return found ? [{ category, text: found.description }] : []
  })

export function LifeAreas({ areas, dateText, onReadMore }: Props) {
  const page = usePage()
  const [current, setCurrent] = useState(0)
  const read = (category: HoroscopeCategory, text: string) => {
    onReadMore(category)
    void openSheet(page, () => (
      <article className={style.sheet}>
        <AreaHeader category={category} dateText={dateText} />
        <p>{feedText(text)}</p>
      </article>
    ))
  }
  return (
    <div className={style.areas}>
      <Carousel
        label="More horoscopes"
        page={current}
        onPage={setCurrent}
        pageWidth="85%"
        duration={400}
        easing="cubic-bezier(0.42, 0, 0.58, 1)"
      >
        {areas.map(({ category, text }) => (
          <AreaCard
            key={category}
            category={category}
            dateText={dateText}
            text={feedPreview(text)}
            onReadMore={() => read(category, text)}
          />
        ))}
      </Carousel>
      <PageDots count={areas.length} current={current} onSelect={setCurrent} />
    </div>
  )
}

function AreaCard({ text, onReadMore, ...area }: AreaProps & { text: string; onReadMore(): void }) {
  const paragraph = useRef<HTMLParagraphElement>(null)
  const isCut = useIsCut(paragraph, text)
  return (
    <article className={style.card}>
      <AreaHeader {...area} />
      <p ref={paragraph} className={style.text}>
        {text}
      </p>
      {isCut && (
        <InlineButton className={style.more} onClick={onReadMore}>
          Read more
        </InlineButton>
      )}
    </article>
  )
}

const AreaHeader = ({ category, dateText }: AreaProps) => (
  <header className={style.header}>
    <Icon svg={categoryIcons[category]} />
    <h3>{HoroscopeCategory.of(category).label}</h3>
    <p>{dateText}</p>
  </header>
)
