import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, usePage, useReturn } from '#core/navigation/index.ts'
import { ZodiacSymbol } from '#data/models/horoscopes.ts'
import { capitalizeWords } from '#ui/capitalize-words.ts'
import { ChoiceChips } from '#ui/controls/chips.tsx'
import { LoadingResultsView } from '#ui/layout/empty-results-view.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { type HoroscopeDetailPeriod, horoscopeDetailPeriods } from '../feed/periods.ts'
import { registerHoroscopes } from '../register.ts'
import { signPicture } from '../signs/sign-pictures.ts'
import { HoroscopeView } from './horoscope-view.tsx'
import { readHoroscopesDetailArgs } from './horoscopes-detail-args.ts'
import { horoscopesDetailController } from './horoscopes-detail-controller.ts'
import style from './horoscopes-detail-screen.module.css'

services.load(registerHoroscopes)

const periods = horoscopeDetailPeriods.map((period) => ({ value: period, label: capitalizeWords(period) }))

/** The horoscopes of one sign. */
export default function HoroscopesDetailScreen() {
  const { sign, content } = readHoroscopesDetailArgs(usePage('horoscopesDetail').extra)
  const controller = useController(horoscopesDetailController, sign, content)
  const state = useScreenState(controller)
  const load = (period: HoroscopeDetailPeriod) => controller.add({ type: 'loadHoroscopeDetail', period })
  useReturn(() => controller.add({ type: 'catchUp' }))

  return (
    <TopBarPage title={`${ZodiacSymbol.of(sign).label} Horoscope`}>
      <div className={style.page}>
        <img className={style.header} src={signPicture(sign)} alt="" />
        <div className={style.periods}>
          <ChoiceChips label="Period" options={periods} value={state.horoscopeDetailPeriod} onChoose={load} />
        </div>
        {state.isLoadingDetail ? (
          <LoadingResultsView />
        ) : (
          <HoroscopeView
            // The next one begins at its top.
            key={state.horoscopeDetailPeriod}
            sign={sign}
            state={state}
            controller={controller}
          />
        )}
      </div>
    </TopBarPage>
  )
}
