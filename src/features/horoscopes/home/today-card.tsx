import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useNavigation } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { ProgressRing } from '#ui/controls/progress-ring.tsx'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import { feedPreview } from '../feed/feed-text.ts'
import { periodDateText } from '../feed/periods.ts'
import style from './card.module.css'
import { horoscopesController } from './horoscopes-controller.ts'

/** The beginning of today's horoscope for the customer's own sign. */
export function TodayCard() {
  const navigation = useNavigation()
  const controller = services.get(horoscopesController)
  const { userSymbol, todayHoroscope, isLoading, now } = useScreenState(controller)
  const open = () => {
    controller.add({ type: 'todayHoroscopeClicked' })
    const extra = { zodiacSignKey: userSymbol!, horoscopeContentKey: todayHoroscope!.toJson(), now }
    void navigation.pushNamedRoute('horoscopesDetail', { extra })
  }
  return (
    <section className={`${style.card} ${style.today}`}>
      <h2 className={style.date}>{periodDateText('today', new Date(now))}</h2>
      {todayHoroscope ? (
        <>
          <p className={style.text}>{feedPreview(todayHoroscope.description)}</p>
          <Button onClick={open}>Today's Horoscope</Button>
        </>
      ) : (
        <div className={style.missing}>
          {isLoading ? (
            <ProgressRing />
          ) : (
            <RetryLine
              message="Today’s horoscope couldn’t be loaded."
              onRetry={() => controller.add({ type: 'load' })}
            />
          )}
        </div>
      )}
    </section>
  )
}
