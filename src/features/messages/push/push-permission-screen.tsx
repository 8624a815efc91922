import check from '@material-symbols/svg-400/rounded/check_circle.svg?raw'
import info from '@material-symbols/svg-400/rounded/info.svg?raw'
import bell from '#assets/pictures/bell.svg'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, usePage } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { showFailure } from '#ui/dialogs/index.ts'
import { LoadingResultsView } from '#ui/layout/empty-results-view.tsx'
import { pushPermissionController } from './push-permission-controller.ts'
import style from './push-permission-screen.module.css'
import { registerPushPermission } from './register.ts'

services.load(registerPushPermission)

const topics = ['Special offers', 'Horoscopes', 'Feature announcements']

/** Says what push messages are good for, before the phone asks whether they may come. */
export default function PushPermissionScreen() {
  const page = usePage()
  const controller = useController(pushPermissionController)
  const { declineText, isAsking } = useScreenState(controller)
  useReactions(controller, ({ done, failed }) => {
    done?.take(() => page.pop())
    failed?.take((error) => void showFailure(page, error))
  })
  const answer = (enable: boolean) => () => controller.add({ type: 'enableNotifications', enable })

  if (!declineText) {
    return (
      <main className={style.page}>
        <LoadingResultsView />
      </main>
    )
  }
  return (
    <main className={style.page}>
      <div className={style.content}>
        <div className={style.heading}>
          <img src={bell} alt="" />
          <h1>Get Important Updates!</h1>
        </div>
        <div className={style.topics}>
          <p>Enable push notifications, and we’ll notify you about:</p>
          <ul>
            {topics.map((topic) => (
              <li key={topic}>
                <Icon svg={check} size={20} />
                {topic}
              </li>
            ))}
            <li className={style.note}>
              <Icon svg={info} size={16} />
              You can opt out at any time through your phone settings.
            </li>
          </ul>
        </div>
      </div>
      <div className={style.actions}>
        <Button isWide isBusy={isAsking} onClick={answer(true)}>
          ENABLE NOTIFICATIONS
        </Button>
        <Button kind="text" disabled={isAsking} onClick={answer(false)}>
          {declineText}
        </Button>
      </div>
    </main>
  )
}
