import type { ReactNode } from 'react'
import style from './shimmer-loading.module.css'

interface Props {
  isLoading: boolean
  /** While it loads: grey shapes on white. Only they take on the light. */
  children: ReactNode
}

/** A band of light runs over what stands in for content that is still loading. */
export const ShimmerLoading = ({ isLoading, children }: Props) =>
  isLoading ? (
    <div className={style.shimmer} role="progressbar" aria-label="Loading">
      {children}
    </div>
  ) : (
    children
  )
