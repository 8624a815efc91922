import { Button } from '#ui/controls/button.tsx'
import style from './retry-line.module.css'

interface Props {
  message: string
  isRetrying?: boolean
  onRetry(): void
}

/** Stands beside what is there, in the place of a part that couldn't be loaded. */
export const RetryLine = ({ message, isRetrying, onRetry }: Props) => (
  <div className={style.line}>
    <p role="alert">{message}</p>
    <Button kind="outlined" isBusy={isRetrying} onClick={onRetry}>
      Try Again
    </Button>
  </div>
)
