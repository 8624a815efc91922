import { useState } from 'react'
import { services } from '#core/locator/service-locator.ts'
import { appConfig } from '#data/configuration.ts'
import type { VixoRewardCarouselModel } from '#data/models/app-config.ts'
import { tierLook } from '#ui/money/tier-look.ts'
import { Carousel } from '#ui/motion/carousel.tsx'
import style from './tier-carousel.module.css'
import { tierPictures } from './tier-title.tsx'

/** What each tier brings, side by side. */
export function TierCarousel() {
  const [page, setPage] = useState(0)
  const { vixoRewardCarouselItems } = services.get(appConfig)
  return (
    <Carousel label="Tiers" page={page} onPage={setPage} pageWidth="80%">
      {vixoRewardCarouselItems.map((tier) => (
        <TierCard key={tier.type} tier={tier} />
      ))}
    </Carousel>
  )
}

function TierCard({ tier: { type, minPoint, maxPoint, benefitsQuestionIds } }: { tier: VixoRewardCarouselModel }) {
  const { label, color } = tierLook(type)
  const picture = tierPictures[type]
  return (
    <section className={style.card}>
      {picture && <img src={picture} alt="" width={56} height={56} />}
      {label && <h3 className={style.name}>{label}</h3>}
      <p className={style.range}>{maxPoint === null ? `${minPoint}+ points` : `${minPoint}-${maxPoint} points`}</p>
      <ul className={style.benefits}>
        {services.get(appConfig).vixoRewardBenefitsPoints.map(({ id, text }) => {
          const isIncluded = benefitsQuestionIds.includes(id)
          return (
            <li key={id} data-included={isIncluded}>
              <i
                role="img"
                aria-label={isIncluded ? 'Included' : 'Not included'}
                style={{ background: isIncluded ? color : undefined }}
              />
              {text}
            </li>
          )
        })}
      </ul>
    </section>
  )
}
