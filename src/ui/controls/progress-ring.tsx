import style from './progress-ring.module.css'

interface Props {
  size?: number
  /** What is going on, for screen readers. */
  label?: string
}

/** Turns while something takes its time. */
export const ProgressRing = ({ size = 36, label = 'Loading' }: Props) => (
  <svg className={style.ring} viewBox="0 0 36 36" width={size} height={size} role="progressbar" aria-label={label}>
    <circle cx="18" cy="18" r="16" pathLength="100" />
  </svg>
)
