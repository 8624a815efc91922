import add from '@material-symbols/svg-400/rounded/add.svg?raw'
import { use, useEffect, useEffectEvent, useRef } from 'react'
import { Button } from '#ui/controls/button.tsx'
import { ProgressRing } from '#ui/controls/progress-ring.tsx'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import { watchSight } from '#ui/watch-sight.ts'
import style from './list-end.module.css'
import { RefreshingContext } from './refreshable-scroller.tsx'

export interface More {
  load(): void
  isLoading?: boolean
  hasFailed?: boolean
  /** The label of a button that loads more. Without it more rows load when the last one comes near. */
  button?: string
}

interface Props {
  more: More
  /** The key of the last row. */
  lastRow: string | number | undefined
}

/** Stands below the last row while there are more to load. */
export function ListEnd({ more, lastRow }: Props) {
  const { isLoading, hasFailed, button } = more
  const end = useRef<HTMLDivElement>(null)
  const isRefreshing = use(RefreshingContext)
  const isWaiting = !isLoading && !hasFailed && !button && !isRefreshing && lastRow !== undefined
  const load = useEffectEvent(() => more.load())

  // The last row that more were asked for. A call that brings nothing isn't repeated before the reader comes back here.
  const asked = useRef<string | number>(undefined)
  useEffect(() => {
    const see = ({ isIntersecting }: IntersectionObserverEntry) => {
      if (!isIntersecting) asked.current = undefined
      else if (isWaiting && asked.current !== lastRow) {
        asked.current = lastRow
        load()
      }
    }
    return watchSight(end.current!, see, { root: end.current!.parentElement, rootMargin: '0px 0px 400px' })
  }, [isWaiting, lastRow])

  return (
    <div ref={end} className={style.end}>
      {hasFailed ? (
        <RetryLine message="More couldn’t be loaded." isRetrying={isLoading} onRetry={more.load} />
      ) : button ? (
        <Button kind="outlined" icon={add} isBusy={isLoading} onClick={more.load}>
          {button}
        </Button>
      ) : (
        isLoading && <ProgressRing size={24} />
      )}
    </div>
  )
}
