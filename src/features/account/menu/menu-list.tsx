import type { ReactNode } from 'react'
import style from './menu-list.module.css'

/** A page's rows, one `AccountMenuRow` each. They scroll. */
export const MenuList = ({ children }: { children: ReactNode }) => <div className={style.list}>{children}</div>

export const MenuTitle = ({ children }: { children: ReactNode }) => <h2 className={style.title}>{children}</h2>
