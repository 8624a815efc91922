import type { ReactNode } from 'react'
import unplugged from '#assets/pictures/unplugged.svg'
import { Button } from '#ui/controls/button.tsx'
import { ProgressRing } from '#ui/controls/progress-ring.tsx'
import style from './empty-results-view.module.css'

interface Props {
  title: string
  message?: string
  /** The address of a picture. */
  image?: string
  /** What to do next: a button. */
  children?: ReactNode
  /** Screen readers read it at once, wherever they are. */
  isAlert?: boolean
}

/** Stands where there is nothing to list, in the middle of the free room. */
export const EmptyResultsView = ({ title, message, image, children, isAlert }: Props) => (
  <div className={style.view} role={isAlert ? 'alert' : undefined}>
    {image && <img className={style.image} src={image} alt="" />}
    <h2 className={style.title}>{title}</h2>
    {message && <p className={style.message}>{message}</p>}
    {children && <div className={style.action}>{children}</div>}
  </div>
)

interface FailedProps {
  title?: string
  message?: string
  isRetrying?: boolean
  onRetry(): void
}

/** Stands where something couldn't be loaded: a failed load is no empty list. */
export const FailedResultsView = ({
  title = 'Something Went Wrong',
  message = 'Please try again. If that doesn’t help, check your Internet connection.',
  isRetrying,
  onRetry,
}: FailedProps) => (
  <EmptyResultsView title={title} message={message} image={unplugged} isAlert>
    <Button isBusy={isRetrying} onClick={onRetry}>
      Try Again
    </Button>
  </EmptyResultsView>
)

/** Stands there until it is known which of them it will be. */
export const LoadingResultsView = () => (
  <div className={style.view}>
    <ProgressRing />
  </div>
)

/** Stands in for what isn't there yet: it is on its way, or couldn't be loaded. */
export const AwaitedResultsView = ({ hasFailed, ...failure }: FailedProps & { hasFailed: boolean }) =>
  hasFailed ? <FailedResultsView {...failure} /> : <LoadingResultsView />
