import { Tabs as Base } from '@base-ui/react/tabs'
import type { ReactNode } from 'react'
import style from './tabs.module.css'

interface Props {
  /** What the tabs divide, for screen readers. */
  label: string
  tabs: readonly string[]
  /** The chosen tab, from 0. */
  selected: number
  onSelect(tab: number): void
  /** A tap on the chosen tab selects it once more. */
  selectsAgain?: boolean
  /** Taps do nothing for now. */
  isDisabled?: boolean
  /** All tabs show the same content, which changes by itself, instead of each its own, which slides in. */
  isStill?: boolean
  /** Whoever comes back to a tab finds its content as they have left it. */
  keepsContent?: boolean
  /** The content of the chosen tab. */
  children(tab: number): ReactNode
}

/**
 * Tabs with what they show below them. A new tab's content comes from the side where its tab lies. Keys reach what stands
 * in it, and so needn't stop at the panel itself.
 */
export const Tabs = ({
  label,
  tabs,
  selected,
  onSelect,
  selectsAgain,
  isDisabled,
  isStill,
  keepsContent,
  children,
}: Props) => (
  <Base.Root className={style.root} value={selected} onValueChange={(tab: number) => onSelect(tab)}>
    <Base.List className={style.list} aria-label={label} activateOnFocus={false}>
      {tabs.map((name, tab) => (
        <Base.Tab
          key={name}
          value={tab}
          className={style.tab}
          disabled={isDisabled}
          onClick={() => selectsAgain && tab === selected && onSelect(tab)}
        >
          {name}
        </Base.Tab>
      ))}
      <Base.Indicator className={style.indicator} />
    </Base.List>
    <div className={style.panels}>
      {isStill ? (
        <Base.Panel value={selected} className={style.panel} tabIndex={-1}>
          {children(selected)}
        </Base.Panel>
      ) : (
        tabs.map((name, tab) => (
          <Base.Panel
            key={name}
            value={tab}
            className={style.panel}
            tabIndex={-1}
            keepMounted={keepsContent}
            data-slides
          >
            {children(tab)}
          </Base.Panel>
        ))
      )}
    </div>
  </Base.Root>
)
