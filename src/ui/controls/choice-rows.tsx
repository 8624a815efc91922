import type { ComponentProps, ReactNode } from 'react'
import style from './choice-rows.module.css'

interface Props extends Omit<ComponentProps<'input'>, 'type'> {
  children: ReactNode
}

/** One of several choices that share a `name`. The whole row can be tapped. */
export const RadioRow = ({ children, ...input }: Props) => (
  <label className={style.row}>
    <input {...input} type="radio" className={style.radio} />
    <span>{children}</span>
  </label>
)

export const CheckRow = ({ children, ...input }: Props) => (
  <label className={style.row}>
    <input {...input} type="checkbox" className={style.check} />
    <span>{children}</span>
  </label>
)

/** Takes effect at once, unlike a check box. */
export const SwitchRow = ({ children, ...input }: Props) => (
  <label className={style.row} data-switch>
    <span>{children}</span>
    {/* biome-ignore lint/a11y/useAriaPropsForRole: a check box says by itself whether it is checked */}
    <input {...input} type="checkbox" role="switch" className={style.switch} />
  </label>
)
