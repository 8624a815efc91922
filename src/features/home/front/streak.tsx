import day from '#assets/pictures/streak/day.svg'
import flame from '#assets/pictures/streak/flame.svg'
import milestone from '#assets/pictures/streak/milestone.svg'
import { services } from '#core/locator/service-locator.ts'
import { useNavigation } from '#core/navigation/index.ts'
import { clock } from '#core/timing/index.ts'
import type { Streak } from '#data/models/loyalty.ts'
import { Button } from '#ui/controls/button.tsx'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import { useWhenOnline } from '#ui/notices/index.ts'
import style from './streak.module.css'
import { isReached, milestones, type StreakView, streakViewFor } from './streak-view.ts'
import { useHome } from './use-home.ts'

/** The days in a row on which the customer had a reading. Without a streak it couldn't be loaded. */
export function StreakCard({ streak }: { streak: Streak | undefined }) {
  const navigation = useNavigation()
  const whenOnline = useWhenOnline()
  const home = useHome()
  if (!streak)
    return <RetryLine message="Your streak couldn’t be loaded." onRetry={() => home.add({ type: 'retryStreak' })} />

  const view = streakViewFor(streak, services.get(clock).now())
  const open = () => {
    home.add({ type: 'streakLinkTapped', link: view.button })
    if (view.button === 'See Rewards') void navigation.pushNamedRoute('rewards')
    else navigation.navigateToRoute('favorite')
  }
  return (
    <div className={style.card}>
      <h2 className={style.title}>{view.title}</h2>
      <p className={style.badge}>
        <img src={view.isMilestone ? milestone : day} alt="" />
        <b>{view.days}</b>
      </p>
      <p className={style.unit}>DAY STREAK</p>
      <p className={style.body}>{view.body}</p>
      <Button kind="text" onClick={() => whenOnline(open)}>
        {view.button}
      </Button>
      <Milestones days={view.days} />
      <p className={style.hint}>{'Have an 8min + reading with a\n$6.99/min+Advisor'}</p>
    </div>
  )
}

const Milestones = ({ days }: Pick<StreakView, 'days'>) => (
  <table className={style.milestones}>
    <tbody>
      <tr>
        <th scope="row">Days</th>
        {milestones.map((each) => (
          <td key={each.days}>
            {isReached(each.days, days) ? (
              <span className={style.flame}>
                <img src={flame} alt="Reached:" />
                <b>{each.days}</b>
              </span>
            ) : (
              each.days
            )}
          </td>
        ))}
      </tr>
      <tr className={style.points}>
        <th scope="row">Pts</th>
        {milestones.map((each) => (
          <td key={each.days} data-reached={isReached(each.days, days)}>
            {each.points}
          </td>
        ))}
      </tr>
    </tbody>
  </table>
)
