import check from '@material-symbols/svg-400/rounded/check_circle.svg?raw'
import { Button } from '#ui/controls/button.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import style from './thank-you-view.module.css'

export const ThankYouView = ({ onDone }: { onDone(): void }) => (
  <main className={style.view}>
    <div className={style.icon}>
      <Icon svg={check} size={80} />
    </div>
    <h1 className={style.title}>Thank You for Your Feedback!</h1>
    <Button className={style.done} onClick={onDone}>
      Done
    </Button>
  </main>
)
