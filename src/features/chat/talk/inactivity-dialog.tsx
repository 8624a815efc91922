import warning from '@material-symbols/svg-400/rounded/warning-fill.svg?raw'
import { Button } from '#ui/controls/button.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { DialogActions, DialogText, DialogTitle } from '#ui/dialogs/dialog-parts.tsx'
import { useCountdown } from '#ui/motion/use-countdown.ts'
import style from './inactivity-dialog.module.css'
import { minutesAndSeconds } from './minutes-and-seconds.ts'

interface Props {
  /** When the chat ends by itself. */
  until: number
  onEnd(): void
  onContinue(): void
}

/** Asks a silent customer whether they are there, while the meter runs. */
export function InactivityDialog({ until, onEnd, onContinue }: Props) {
  // The second that runs counts.
  const left = useCountdown(until, () => {}) + 1
  return (
    <>
      <p className={style.countdown} role="timer">
        <Icon svg={warning} />
        {minutesAndSeconds(left)}
      </p>
      <DialogTitle>Are You Still There?</DialogTitle>
      <DialogText>
        We have not detected any activity in the last few minutes. This chat session will end automatically in 3 minutes
      </DialogText>
      <DialogActions>
        <Button kind="text" onClick={onEnd}>
          End Chat
        </Button>
        <Button kind="text" onClick={onContinue}>
          Continue chatting
        </Button>
      </DialogActions>
    </>
  )
}
