import type { ComponentProps, ReactNode } from 'react'
import style from './form-page.module.css'
import { LoadingOverlay } from './loading-overlay.tsx'
import { TopBarPage } from './top-bar-page.tsx'

interface Props extends Pick<ComponentProps<typeof TopBarPage>, 'title' | 'onBack' | 'backIcon' | 'actions'> {
  /** Covers everything below the top bar. */
  isLoading?: boolean
  children?: ReactNode
}

/** A whole page around a form: its fields stand under each other, and its submit button is a high one. */
export const FormPage = ({ isLoading = false, children, ...bar }: Props) => (
  <TopBarPage {...bar}>
    <LoadingOverlay isLoading={isLoading}>
      <div className={style.body}>{children}</div>
    </LoadingOverlay>
  </TopBarPage>
)
