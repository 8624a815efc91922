import { useNavigation } from '#core/navigation/index.ts'
import { type HoroscopeSignMatch, ZodiacSymbol } from '#data/models/horoscopes.ts'
import { Button } from '#ui/controls/button.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import { ExpandableText } from '#ui/motion/expandable-text.tsx'
import { feedText } from '../feed/feed-text.ts'
import { periodDateText } from '../feed/periods.ts'
import { AllSignsStrip } from '../signs/all-signs-strip.tsx'
import { categoryIcons, horoscopeCategoryOf } from './categories.ts'
import style from './horoscope-view.module.css'
import type { HoroscopesDetailController, HoroscopesDetailState } from './horoscopes-detail-controller.ts'
import { LifeAreas, lifeAreasOf } from './life-areas.tsx'

interface Props {
  sign: ZodiacSymbol
  state: HoroscopesDetailState
  controller: HoroscopesDetailController
}

/** The advisors of "Astrology Readings". */
const astrology = 196

/** What the stars say to a sign for one period, and where to go from there. */
export function HoroscopeView({ sign, state, controller }: Props) {
  const navigation = useNavigation()
  const { horoscopeContent: horoscope, horoscopeDetailPeriod: period, isUserSymbolSameAsSelected: isOwn, now } = state
  const { label } = ZodiacSymbol.of(sign)
  const dateText = periodDateText(period, new Date(now))
  const areas = horoscope ? lifeAreasOf(horoscope) : []
  const askAdvisor = () => {
    controller.add({ type: 'personalizedReadingClicked' })
    navigation.navigateToRoute('advisorsListBottomNav', { extra: { advisorListScreenTopicIdKey: astrology } })
  }
  return (
    <div className={style.view}>
      <section className={style.text}>
        <h2 className={style.title}>{dateText}</h2>
        {horoscope ? (
          <ExpandableText text={feedText(horoscope.description)} />
        ) : (
          <RetryLine
            message="The horoscope couldn’t be loaded."
            onRetry={() => controller.add({ type: 'loadHoroscopeDetail', period })}
          />
        )}
      </section>
      {areas.length > 0 && (
        <section>
          <h2 className={style.title}>More Horoscopes For {isOwn ? 'You' : label}:</h2>
          <LifeAreas
            areas={areas}
            dateText={dateText}
            onReadMore={(category) => controller.add({ type: 'moreHoroscopesClicked', category })}
          />
        </section>
      )}
      {!!horoscope?.signMatches?.length && (
        <section>
          <h2 className={style.title}>{isOwn ? 'Your' : label} Matches:</h2>
          <Matches matches={horoscope.signMatches} />
        </section>
      )}
      <div className={style.signs}>
        <AllSignsStrip onSelect={(sign) => controller.add({ type: 'horoscopeSignClicked', sign })} />
      </div>
      <section className={style.reading}>
        Want to know more?
        <Button isWide onClick={askAdvisor}>
          Get A Personalized Reading
        </Button>
      </section>
    </div>
  )
}

const Matches = ({ matches }: { matches: readonly HoroscopeSignMatch[] }) => (
  <ul className={style.matches}>
    {matches.map(({ category, sign }) => (
      <li key={`${category} ${sign}`}>
        <Icon svg={categoryIcons[horoscopeCategoryOf(category)]} />
        <span>{feedText(category)} Compatibility:</span>
        <b>{feedText(sign)}</b>
      </li>
    ))}
  </ul>
)
